import { TestBed } from '@angular/core/testing';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { UserDataService } from '@app/core/customer/user-data.service';
import { Interruptions } from '@app/core/navigation/interruptions';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { DocumentService } from '@app/documents/document.service';
import type { RepeatRecord } from '@app/documents/documents.types';
import { TemplatesService } from '@app/documents/templates.service';
import { ProductsService } from '@app/accounts/products.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { DocumentActionsComponent } from './document-actions.component';

it.each([
  ['once the customer is free for it', true],
  ['but not past the lock', false],
])('tells why the print form of a document does not come, %s', async (_, isFree) => {
  const failure = { errorText: 'Форма не готова' };
  const showFailure = vi.fn();
  const free = Promise.withResolvers<boolean>();
  const whenFree = vi.fn(() => free.promise);
  TestBed.configureTestingModule({
    providers: [
      { provide: DocumentService, useValue: { getDocPdf: () => Promise.reject(failure) } },
      { provide: AlertsService, useValue: { showFailure } },
      { provide: Interruptions, useValue: { canNavByDeeplink: () => true, whenFree } },
      ...[NavigationService, ProductsService, TemplatesService, UserDataService].map((provide) => ({
        provide,
        useValue: {},
      })),
    ],
  });
  const saving = TestBed.createComponent(DocumentActionsComponent).componentInstance.save();
  await vi.waitFor(() => expect(whenFree).toHaveBeenCalled());
  await new Promise((resolve) => setTimeout(resolve));
  expect(showFailure).not.toHaveBeenCalled();
  free.resolve(isFree);
  await saving;
  expect(showFailure.mock.calls).toEqual(isFree ? [[failure, 'Ок']] : []);
});

it('shows a mail as sent also when the bank answers without a body', async () => {
  TestBed.configureTestingModule({
    providers: [
      { provide: DocumentService, useValue: { sendByEmail: async () => '' } },
      { provide: LoaderControlService, useValue: { during: (work: unknown) => work } },
      ...[NavigationService, ProductsService, TemplatesService, UserDataService].map((provide) => ({
        provide,
        useValue: {},
      })),
    ],
  });
  const fixture = TestBed.createComponent(DocumentActionsComponent);
  fixture.componentRef.setInput('allowedActions', ['send']);
  await fixture.componentInstance.sendEmailRequest({ email: 'anna@example.ru' });
  await fixture.whenStable();
  expect((fixture.nativeElement as HTMLElement).textContent.trim()).toBe('Отправлен');
});

describe('"Повторить" of a finished document', () => {
  const forward = vi.fn();
  const dismiss = vi.fn();

  beforeEach(() => {
    vi.resetAllMocks();
    TestBed.configureTestingModule({
      providers: [
        { provide: ModalController, useValue: { dismiss } },
        { provide: NavigationService, useValue: { forward } },
        ...[DocumentService, ProductsService, TemplatesService, UserDataService].map((provide) => ({
          provide,
          useValue: {},
        })),
      ],
    });
  });

  async function repeat(record: RepeatRecord, modal = false): Promise<void> {
    const fixture = TestBed.createComponent(DocumentActionsComponent);
    fixture.componentRef.setInput('allowedActions', ['replay']);
    fixture.componentRef.setInput('repeat', record);
    fixture.componentRef.setInput('modal', modal);
    fixture.detectChanges();
    const button = fixture.nativeElement.querySelector('button') as HTMLButtonElement;
    button.click();
    button.click();
    await new Promise((resolve) => setTimeout(resolve));
  }

  const values = { serviceId: '5', serviceName: 'Свет', amount: '150' };
  const docModel = { id: '7', agreeRules: 'true', ...values };
  it.each<[string, string, object]>([
    // With the id of a finished transfer the bank would rewrite a template, and its consent holds for no other one.
    ['doc_pay_transfer_rur', 'payment/rur', { template: values }],
    ['doc_pay_selffree', 'selffree', { template: values, type: 'current' }],
    ['doc_service', 'service', { template: { id: '7', ...values } }],
  ])('opens the form of a "%s" once', async (docType, route, state) => {
    await repeat({ docType, docModel });
    expect(forward.mock.calls).toEqual([[route, state]]);
  });

  it('only closes the window of a document without a form', async () => {
    await repeat({ docType: 'doc_invoice', docModel }, true);
    expect([dismiss.mock.calls.length, forward.mock.calls.length]).toEqual([1, 0]);
  });
});
