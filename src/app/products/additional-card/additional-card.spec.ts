import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { ConfirmPaymentState } from '@app/documents/documents.types';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { costRateLine } from './additional-card-order';
import type { AdditionalCardOwner } from './additional-card.types';
import { ProductAdditionalCardComponent } from './product-additional-card.component';
import { ProductAdditionalCardFormComponent } from './product-additional-card-form.component';

const request = 'rest/personal/request/process/fl_request_open_addit_card';

interface Question {
  accId?: string;
  forThirdPerson?: boolean;
  thirdPersonFirstname?: string;
}

describe('the order of an additional card', () => {
  const api = { get: vi.fn(), post: vi.fn() };
  const navigation = { forward: vi.fn(async (_path: string, _state: ConfirmPaymentState) => true) };
  const alerts = { showFailure: vi.fn(), noPaymentAccs: vi.fn(), closed: vi.fn() };
  /** How the bank answers a question about the price or the name. */
  let answer: (question: Question) => unknown;
  let fixture: ComponentFixture<ProductAdditionalCardFormComponent>;
  let screen: ProductAdditionalCardFormComponent;

  const settle = async (ms = 0): Promise<void> => {
    for (const step of [ms, 0, 0]) {
      fixture.detectChanges();
      await vi.advanceTimersByTimeAsync(step);
    }
  };
  const asked = (): Question[] =>
    api.post.mock.calls.filter(([path]) => path === `${request}/prefill`).map(([, question]) => question as Question);

  beforeEach(() => {
    vi.useFakeTimers();
    vi.clearAllMocks();
    answer = ({ accId, thirdPersonFirstname }) =>
      accId ? { amount: 0, payAmount: accId } : { thirdPersonCardSign: thirdPersonFirstname };
    api.get.mockImplementation(async (path: string) => {
      if (path.includes('branches')) return { bankBranch: { id: '31', fullName: 'Центральный' } };
      if (path.includes('products')) return { accIdProducts: { accounts: [{ id: '1' }, { id: '2' }] } };
      return path.includes('progcards') ? { list: { id: '501', caption: 'Заречная', currCode: '810' } } : undefined;
    });
    api.post.mockImplementation(async (path: string, body: Question & { maincardId?: string }) => {
      if (path === request) return {};
      return body.maincardId ? { cardSign: 'ANNA', giveBranchId: '31' } : answer(body);
    });
    TestBed.configureTestingModule({
      providers: [
        { provide: ApiService, useValue: api },
        { provide: NavigationService, useValue: navigation },
        { provide: AlertsService, useValue: alerts },
        { provide: LoaderControlService, useValue: { during: (work: unknown) => work } },
      ],
    }).overrideComponent(ProductAdditionalCardFormComponent, { set: { template: '', imports: [] } });
  });
  afterEach(() => void vi.useRealTimers());

  async function open(type: AdditionalCardOwner): Promise<void> {
    fixture = TestBed.createComponent(ProductAdditionalCardFormComponent);
    screen = fixture.componentInstance;
    fixture.componentRef.setInput('productId', '7');
    fixture.componentRef.setInput('type', type);
    await settle();
    screen.form.patchValue({ secretWord: 'Ромашка', accId: '1' });
    screen.form.controls.agreeRules.disable();
    await settle();
  }
  const confirmed = (): ConfirmPaymentState | undefined => navigation.forward.mock.lastCall?.[1];

  it('opens the form once, however often the customer taps', async () => {
    Object.assign(navigation, { state: () => ({ id: '7' }) });
    TestBed.overrideComponent(ProductAdditionalCardComponent, { set: { template: '', imports: [] } });
    const choice = TestBed.createComponent(ProductAdditionalCardComponent).componentInstance;
    await Promise.all([choice.clickItem('current'), choice.clickItem('another')]);
    expect(navigation.forward.mock.calls).toEqual([['product/additional', { type: 'current', id: '7' }]]);
  });

  it('takes the only programme, keeps the code word from view and asks nothing about other people', async () => {
    await open('current');
    await screen.submit();
    expect(confirmed()?.params).toEqual({
      progCardId: '501',
      branchSelect: '31',
      secretWord: 'Ромашка',
      accId: '1',
      mainCardAccId: '7',
      forThirdPerson: false,
    });
    expect(confirmed()?.details).toContainEqual({ name: 'Имя на карте', value: 'ANNA' });
    expect(confirmed()?.details).toContainEqual({ name: 'Общая сумма комиссии', value: '0' });
    expect(JSON.stringify(confirmed()?.details)).not.toContain('Ромашка');
    expect(api.get.mock.calls.flat()).not.toContain(`${request}/info/ru_rko_identity_doc_type_taxes`);
  });

  it('proposes no office that has gone', async () => {
    answer = () => ({});
    api.post.mockResolvedValue({ giveBranchId: '32' });
    await open('current');
    expect(screen.form.value.branchSelect).toBeFalsy();
  });

  it('begins empty without a proposal, and says when there is nothing to pay from', async () => {
    api.post.mockResolvedValue(null);
    api.get.mockResolvedValue(null);
    await open('current');
    expect(screen['data']()).toBeDefined();
    expect(alerts.noPaymentAccs).toHaveBeenCalledOnce();
  });

  it('never shows the price for another account, however late or lost the answers are', async () => {
    const late = Promise.withResolvers<unknown>();
    answer = ({ accId }) => (accId === '1' ? late.promise : Promise.reject({ errorText: 'Нет связи' }));
    await open('current');
    screen.form.controls.accId.setValue('2');
    await settle();
    late.resolve({ payAmount: '1' });
    await settle();

    await screen.submit();
    answer = () => ({ errorText: 'Нет цены' });
    await screen.submit();
    expect(alerts.showFailure.mock.calls.map(([error]) => error)).toEqual([
      { errorText: 'Нет связи' },
      { errorText: 'Нет цены' },
    ]);
    expect(confirmed()).toBeUndefined();
    answer = ({ accId }) => ({ payAmount: accId });
    await screen.submit();
    expect(confirmed()?.totalAmount?.value).toBe('2');
  });

  it('prints the name that was typed last', async () => {
    await open('another');
    const { person } = screen;
    person.patchValue({
      thirdPersonSecondname: 'Юлия',
      thirdPersonPhone: '+7(999)123-4567',
      thirdPersonRegAddress: 'Заречье',
      thirdPersonBirthplace: 'Заречье',
      thirdPersonDocnum: '118203',
      thirdPersonDocorgan: 'ОВД',
      thirdPersonDocorgancode: '',
    });
    for (const text of ['А', 'Ах', 'Ахметов']) {
      person.controls.thirdPersonFirstname.setValue(text);
      await settle(500);
    }
    const late = Promise.withResolvers<unknown>();
    answer = () => late.promise;
    await settle(250);
    expect(asked().filter(({ forThirdPerson }) => forThirdPerson)).toHaveLength(1);

    answer = () => Promise.reject({});
    person.controls.thirdPersonFirstname.setValue('Ахметова');
    await settle();
    await screen.submit();
    expect(alerts.showFailure, 'nothing is ordered while the name is being made').not.toHaveBeenCalled();
    await settle(750);
    late.resolve({ thirdPersonCardSign: 'AHMETOV' });
    await settle();

    answer = ({ accId }) => (accId ? { payAmount: accId } : { thirdPersonCardSign: 'AHMETOVA' });
    await screen.submit();
    expect(confirmed()?.params).toMatchObject({
      forThirdPerson: true,
      thirdPersonCardSign: 'AHMETOVA',
      thirdPersonPhone: '79991234567',
    });
    expect(confirmed()?.params).not.toHaveProperty('thirdPersonDocorgancode');
    expect(confirmed()?.details).toContainEqual({ name: 'Имя на карте', value: 'AHMETOVA' });
  });

  it.each([
    ['810', '840', { currScale: '79.4512', currRate: '1', progCommCurrCode: '840' }, '1 $ = 79,45 ₽'],
    ['840', '643', { currScale: '1', currRate: '79', progCommCurrCode: '643' }, '1 $ = 79,0 ₽'],
    ['840', '643', { currScale: '1', currRate: '79,45', progCommCurrCode: '643' }, '1 $ = 79,45 ₽'],
    ['978', '840', { currScale: '1', currRate: '1.0934', progCommCurrCode: '840' }, '1 € = 1.0934 $'],
    ['810', '643', { currScale: '1', currRate: '1', progCommCurrCode: '643' }, undefined],
    ['810', '840', { progCommCurrCode: '840' }, undefined],
  ])('from an account in %s for a card in %s', (account, card, cost, line) => {
    expect(costRateLine(cost, account, card)?.replaceAll('\u00a0', ' ')).toBe(line);
  });
});
