import { TestBed } from '@angular/core/testing';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { NewCardService } from '@app/new-products/new-card.service';
import { clipboard } from '@app/platform/clipboard';
import { share } from '@app/platform/share';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { ProductRequisitesComponent } from './product-requisites.component';
import { VirtualCardRequisitesComponent } from './virtual-card-requisites.component';

const secrets = { cardNumber: '2200120000074471', expiryDate: '2712', cvv: '035' };

describe('VirtualCardRequisitesComponent', () => {
  const virtualCardCvv = vi.fn();
  const showFailure = vi.fn();
  const showToast = vi.fn();
  const copied = vi.spyOn(clipboard, 'writeSecret');

  beforeEach(() => {
    vi.clearAllMocks();
    copied.mockResolvedValue();
    TestBed.configureTestingModule({
      providers: [
        { provide: NewCardService, useValue: { virtualCardCvv } },
        { provide: AlertsService, useValue: { showFailure } },
        { provide: LoaderControlService, useValue: { during: (work: unknown) => work, showToast } },
        { provide: ModalController, useValue: {} },
      ],
    });
  });

  async function open() {
    const fixture = TestBed.createComponent(VirtualCardRequisitesComponent);
    fixture.componentRef.setInput('title', 'Реквизиты карты');
    fixture.componentRef.setInput('id', '1001');
    fixture.componentRef.setInput('product', { cardSign: 'ANNA' });
    const element = fixture.nativeElement as HTMLElement;
    await vi.waitFor(() => expect(element.querySelector('.value')).not.toBeNull());
    return {
      values: () => [...element.querySelectorAll('.value')].map(({ textContent }) => textContent),
      press: async (name: string) => {
        const buttons = [...element.querySelectorAll('button')];
        buttons.find((button) => [button.textContent, button.ariaLabel].includes(name))!.click();
        await fixture.whenStable();
      },
    };
  }

  it.each([
    ['texts', secrets],
    ['numbers', { cardNumber: '2200120000074471', expiryDate: 2712, cvv: 35 }],
  ])('hides what came as %s until it is asked for', async (_, answer) => {
    virtualCardCvv.mockResolvedValue(answer);
    const { values, press } = await open();
    expect(values()).toEqual(['•••• •••• •••• 4471', '12/27', 'ANNA', '•••']);
    await press('Показать');
    expect(values()).toEqual(['2200 1200 0007 4471', '12/27', 'ANNA', '035']);
    await press('Скрыть');
    expect(values()[3]).toBe('•••');
  });

  it('copies the real value behind the dots', async () => {
    virtualCardCvv.mockResolvedValue(secrets);
    const { press } = await open();
    await press('Скопировать: CVC/CVV');
    expect(copied).toHaveBeenCalledWith('035');
    expect(showToast).toHaveBeenCalledWith('CVC/CVV-код скопирован', 3000, 'success', 'Закрыть');
  });

  it.each([
    ['nothing more than the name after a refusal', { errorCode: 7, errorText: 'Нет' }, ['ANNA'], 1],
    ['data with the code 0', { errorCode: '0', ...secrets, cvv: ' ' }, ['•••• •••• •••• 4471', '12/27', 'ANNA'], 0],
  ])('shows %s', async (_, error, rows, alerts) => {
    virtualCardCvv.mockRejectedValue(error);
    const { values } = await open();
    expect(values()).toEqual(rows);
    expect(showFailure).toHaveBeenCalledTimes(alerts);
  });
});

describe('ProductRequisitesComponent', () => {
  it('shares what it shows', async () => {
    TestBed.configureTestingModule({ providers: [{ provide: ModalController, useValue: {} }] });
    const shared = vi.spyOn(share, 'text').mockResolvedValue();
    const fixture = TestBed.createComponent(ProductRequisitesComponent);
    fixture.componentRef.setInput('title', 'Текущий');
    fixture.componentRef.setInput('requisites', [
      { title: 'Банк получателя', value: 'Банк' },
      { title: 'БИК', value: '044' },
    ]);
    fixture.detectChanges();
    const button = (): HTMLButtonElement | null => fixture.nativeElement.querySelector('app-button button');
    button()!.click();
    expect(shared).toHaveBeenCalledWith('Банк получателя:\nБанк\n\nБИК:\n044', 'Реквизиты Текущий');

    fixture.componentRef.setInput('showButton', false);
    fixture.detectChanges();
    expect(button()).toBeNull();
  });
});
