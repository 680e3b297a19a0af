import { Component } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { DocumentService } from '@app/documents/document.service';
import { TemplatesService } from '@app/documents/templates.service';
import { ProductsService } from '@app/accounts/products.service';
import { PageLeave } from '@app/shared/components/page/page-leave';
import { SuccessfulPaymentComponent } from './successful-payment.component';

const cancel = vi.fn();

describe('SuccessfulPaymentComponent', () => {
  const root = vi.fn();
  let fixture: ComponentFixture<unknown>;
  const clearProducts = vi.fn();
  const resetProductsCacheTimer = vi.fn();

  beforeEach(() => {
    vi.resetAllMocks();
    root.mockResolvedValue(true);
    TestBed.configureTestingModule({
      providers: [
        { provide: ModalController, useValue: {} },
        { provide: DocumentService, useValue: {} },
        { provide: TemplatesService, useValue: {} },
        { provide: NavigationService, useValue: { root, locked: () => false } },
        { provide: ProductsService, useValue: { clearProducts, resetProductsCacheTimer } },
      ],
    });
  });

  /**
   * Uses a host template, because a bare attribute, an absent value and no input at all mean three different things.
   */
  function show(inputs: string): HTMLElement {
    @Component({
      selector: 'app-host',
      imports: [SuccessfulPaymentComponent],
      hostDirectives: [PageLeave],
      template: `<app-successful-payment />`,
    })
    class HostComponent {
      readonly absent = undefined;
      readonly cancel = cancel;
    }
    TestBed.overrideTemplate(HostComponent, `<app-successful-payment ${inputs} (cancel)="cancel()" />`);
    fixture = TestBed.createComponent(HostComponent);
    fixture.detectChanges();
    return fixture.nativeElement;
  }
  const captions = (element: HTMLElement): string[] =>
    [...element.querySelectorAll('app-document-actions button')].map(({ textContent }) => textContent.trim());

  const all = ['В избранное', 'Отправить', 'Повторить'];
  it.each([
    ['', []],
    ['[sendOnly]="false"', all],
    ['[sendOnly]="false" canRepeat="true"', all],
    ['[sendOnly]="false" [noFav]="true"', all.slice(1)],
    ['[sendOnly]="true"', ['Отправить']],
    ['[sendOnly]="true" [noFav]="true"', ['Отправить']],
    ['[sendOnly]="absent"', ['Отправить']],
    ['sendOnly', ['Отправить']],
    ['sendOnly [hideActions]="true"', []],
    ['outcome="refused" [sendOnly]="false"', all],
    ['outcome="waiting" [sendOnly]="false"', ['Отправить']],
  ])('offers with "%s" %j', (inputs, expected) => {
    expect(captions(show(inputs))).toEqual(expected);
  });

  it.each([
    ['', ['Успешно!', 'Документ отправлен!']],
    ['outcome="refused" message="Нет средств"', ['Отказано', 'Нет средств']],
    ['outcome="waiting"', ['В обработке', '']],
    ['title="Готово" message=""', ['Готово', '']],
  ])('tells with "%s" %j', (inputs, expected) => {
    const [title, message] = show(inputs).querySelectorAll('h2, section p');
    expect([title!.textContent, message!.textContent]).toEqual(expected);
  });

  it.each([
    ['', [['payments']]],
    ['successRedirect="home"', [['home']]],
    ['customContinue', []],
  ])('goes on once with "%s"', (inputs, pages) => {
    const element = show(inputs);
    const page = fixture.debugElement.injector.get(PageLeave);
    expect(page.allowed).toBe(false);
    // However the customer leaves, his balances have changed.
    expect(resetProductsCacheTimer).toHaveBeenCalledOnce();
    const button = element.querySelector<HTMLButtonElement>('app-button button')!;
    button.click();
    button.click();
    expect(root.mock.calls.map(([page]) => [page])).toEqual(pages);
    expect([cancel.mock.calls.length, clearProducts.mock.calls.length]).toEqual([1, 1]);
    expect(page.allowed).toBe(true);
  });

  it('goes on at the next tap when the first one was refused', async () => {
    root.mockResolvedValueOnce(false);
    const button = show('').querySelector<HTMLButtonElement>('app-button button')!;
    const page = fixture.debugElement.injector.get(PageLeave);
    button.click();
    await fixture.whenStable();
    expect(page.allowed).toBe(false);
    button.click();
    expect([root.mock.calls.length, page.allowed]).toEqual([2, true]);
  });
});
