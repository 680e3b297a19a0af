import { FormControl, FormGroup } from '@angular/forms';
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { ConfirmService } from '@app/core/confirm/confirm.service';
import { CustomerSession } from '@app/core/customer/customer-session';
import { UserDataService } from '@app/core/customer/user-data.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { AlertsService } from '@app/shared/components/alerts/alerts.service';
import { paymentFormField } from './payment-form.types';
import { TemplatesService } from './templates.service';
import type { PaymentTemplate } from './templates.types';

const template = (id: string, more: object = {}) =>
  ({ id, name: `№ ${id}`, docType: 'doc_pay_selffree', status: 'new', orderNum: id, ...more }) as PaymentTemplate;
const request = { templateId: '3', triggerType: 'month', hour: '9', day: '5' };

describe('TemplatesService', () => {
  const answers = new Map<string, unknown>();
  const asked = vi.fn();
  const forward = vi.fn();
  const showErrorAlert = vi.fn();
  const showFailure = vi.fn();
  const prompt = vi.fn();
  const logout = vi.fn();
  const stopSMS = vi.fn();
  const isEnabledSetting = vi.fn();
  const addAdditionalBikInfo = vi.fn();
  let templates: TemplatesService;

  const answer = async (path: string): Promise<unknown> => {
    asked(path);
    const key = [...answers.keys()].find((part) => path.includes(part));
    const found = key && answers.get(key);
    if (found instanceof Error) throw { errorText: found.message };
    return found ?? {};
  };
  const ids = () => templates.templates$.value?.map(({ id }) => id);

  beforeEach(() => {
    vi.resetAllMocks();
    answers.clear();
    answers.set('list/with_images', { templateWithImage: [template('3'), template('10'), template('2')] });
    isEnabledSetting.mockResolvedValue(true);
    TestBed.configureTestingModule({
      providers: [
        { provide: ApiService, useValue: { get: answer, post: answer } },
        { provide: AlertsService, useValue: { showErrorAlert, showFailure, showConfirmSmsAlert: prompt } },
        { provide: ConfirmService, useValue: { smsCode: '', startSMS: vi.fn(), stopSMS, logout } },
        { provide: NavigationService, useValue: { forward, current: () => 'home' } },
        { provide: ServerSettingsService, useValue: { isEnabledSetting } },
        {
          provide: UserDataService,
          useValue: { addAdditionalBikInfo, checkClientInfoInn: (inn: string) => inn === '7701' },
        },
      ],
    });
    templates = TestBed.inject(TemplatesService);
  });

  it('lists the highest first, with pictures and the next payment of a plan', async () => {
    const planInfo = { nearest_execution_date: '2027-01-05' };
    answers.set('list/with_images', {
      templateWithImage: [template('3', { image: 'iVBO' }), template('10', { status: 'planed', planInfo })],
    });
    const [first, second] = await templates.loadTemplates();
    expect([first.id, first.nearestExecutionDate, first.image]).toEqual(['10', '2027-01-05', undefined]);
    expect(second.image).toBe('data:image/png;base64,iVBO');
  });

  it('keeps its list in step with what the bank has changed, also when it is asked for again', async () => {
    await templates.loadTemplates();
    expect(ids()).toEqual(['10', '3', '2']);
    await templates.reorderTemplates([
      { id: '2', order: 2 },
      { id: '10', order: 0 },
      { id: '3', order: 1 },
    ]);
    await templates.modifyTemplate({ id: '3', name: 'Дача' });
    answers.set('delete', new Error('Нельзя'));
    expect([await templates.deleteTemplateById('2'), ids()]).toEqual([false, ['2', '3', '10']]);
    answers.delete('delete');
    expect(await templates.deleteTemplateById('2')).toBe(true);
    await templates.loadTemplates();
    expect(templates.templates$.value?.map(({ name }) => name)).toEqual(['Дача', '№ 10']);
  });

  it('shows the next customer nothing of an answer that was on its way at the sign-out', async () => {
    const complete = vi.fn();
    const loading = templates.refreshTemplates({ target: { complete } } as never);
    TestBed.inject(CustomerSession).end();
    await expect(loading).rejects.toBe('customerLeft');
    expect([templates.templates$.value, complete.mock.calls.length]).toEqual([null, 1]);
  });

  const toPerson = { docType: 'doc_pay_transfer_rur', corrType: 'FL', corrDirection: '1' };
  it.each<[string, object, unknown[]]>([
    ['between own accounts', {}, ['selffree', 'current']],
    ['to another bank', { ...toPerson, corrInn: '5003' }, ['rur', 'anotherBankAccount']],
    ['to himself in another bank', { ...toPerson, corrInn: '7701' }, ['selffree', 'another']],
    ['to a phone', { ...toPerson, corrDirection: '4' }, ['rur', 'phone']],
    ['to a provider', { docType: 'doc_service' }, ['service', undefined]],
  ])('opens the form of a payment %s', async (_, fields, [route, type]) => {
    const full = template('3', fields);
    answers.set('get_by_id', full);
    await templates.goMakePaymentOnTemplate(full);
    expect(forward).toHaveBeenLastCalledWith(route, { template: full, templateId: undefined, type });
    await templates.goMakePaymentOnTemplate(full, true);
    expect(forward).toHaveBeenLastCalledWith(route, { template: full, templateId: '3', type });
  });

  it('tells why a template cannot be paid', async () => {
    await templates.goMakePaymentOnTemplate(template('3', { docType: 'doc_sbp_transferbyqrcode' }));
    expect(asked).not.toHaveBeenCalled();
    isEnabledSetting.mockResolvedValue(false);
    await templates.goMakePaymentOnTemplate(template('3'));
    expect(showErrorAlert).toHaveBeenCalledExactlyOnceWith('Шаблон не поддерживается мобильным приложением');
    expect(showFailure).toHaveBeenCalledExactlyOnceWith({ errorText: 'Сервис недоступен.' });
    expect(forward).not.toHaveBeenCalled();
  });

  it('fills the controls that the form has', () => {
    const form = new FormGroup({ corrBankBik: new FormControl(''), amount: new FormControl('5') });
    const fields = ['corrBankBik', 'amount', 'corrInn'].map((controlName) =>
      paymentFormField({ title: '', controlName, type: 'input' }),
    );
    templates.fillFormFromTemplate(template('3', { corrBankBik: '044', amount: '', corrInn: '77' }), form, fields);
    expect(form.value).toEqual({ corrBankBik: '044', amount: '5' });
    expect(addAdditionalBikInfo).toHaveBeenCalledWith('044', fields[0]);
  });

  describe('a regular payment', () => {
    const planned = (): Promise<unknown> =>
      vi.waitFor(() => {
        const found = templates.templates$.value?.find(({ id }) => id === '3');
        if (found?.status !== 'planed') throw new Error('not planned');
        return found.nearestExecutionDate;
      });

    beforeEach(async () => {
      await templates.loadTemplates();
      answers.set('plan/get_by_id', { planed: 'true', nearest_execution_date: '2027-01-05' });
      answers.set('plan/request', { docId: '9', confirmData: { type: 'NOTIFY', text: 'Код', leftAttempts: '3' } });
      prompt.mockResolvedValue({ code: '1 2&3' });
    });

    it('needs no code when the bank asks for none, and shows even when the bank does not tell its day', async () => {
      answers.set('plan/request', { confirmData: { type: 'NONE' } });
      answers.set('plan/get_by_id', new Error('Нет связи'));
      expect(await templates.savePlanTemplate(request)).toBe(true);
      expect(await planned()).toBeUndefined();
      expect(prompt).not.toHaveBeenCalled();
    });

    it('asks again after a wrong code', async () => {
      const wrong = { success: 'false', leftAttempts: '2', message: 'Неверный код' };
      answers.set('plan/confirm', { confirmResult: wrong });
      prompt.mockResolvedValueOnce({ code: '000' }).mockImplementation(() => {
        answers.set('plan/confirm', { confirmResult: { success: 'true', leftAttempts: '0' } });
        return Promise.resolve({ code: '1 2&3' });
      });
      expect(await templates.savePlanTemplate(request)).toBe(true);
      expect(prompt.mock.lastCall?.slice(0, 2)).toEqual(['Неверный код', '2']);
      expect(asked).toHaveBeenCalledWith(expect.stringContaining('docId=9&type=NOTIFY&result=1%202%263'));
      expect(await planned()).toBe('2027-01-05');
    });

    it.each<[string, () => void, unknown]>([
      ['the prompt was cancelled', () => prompt.mockRejectedValue('confirmCancel'), 'confirmCancel'],
      [
        'no attempts are left',
        () => {
          answers.set('plan/confirm', { confirmResult: { success: 'false', leftAttempts: '0' } });
          logout.mockRejectedValue({ result: 'leftAttempts' });
        },
        { result: 'leftAttempts' },
      ],
    ])('is not planned when %s', async (_, arrange, failure) => {
      arrange();
      await expect(templates.savePlanTemplate(request)).rejects.toEqual(failure);
      expect(stopSMS).toHaveBeenCalledOnce();
      expect(templates.templates$.value?.some(({ status }) => status === 'planed')).toBe(false);
    });
  });
});
