import { FormControl, FormGroup, Validators } from '@angular/forms';
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { AuthService } from '@app/core/auth/auth.service';
import { CustomerSession } from '@app/core/customer/customer-session';
import { UserDataService } from '@app/core/customer/user-data.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { paymentFormField } from './payment-form.types';
import { DocumentFlow, PerhapsDone } from './shared/document-flow';
import { TemplatesService } from './templates.service';
import type { PaymentTemplate } from './templates.types';

const template = (id: string, more: object = {}) =>
  ({ id, name: `№ ${id}`, docType: 'doc_pay_selffree', status: 'new', orderNum: id, ...more }) as PaymentTemplate;
const lost = Symbol('lost');
const request = { templateId: '3', triggerType: 'month', hour: '9', day: '5' };

describe('TemplatesService', () => {
  const answers = new Map<string, unknown>();
  const asked = vi.fn();
  const forward = vi.fn();
  const showErrorAlert = vi.fn();
  const showFailure = vi.fn();
  const prompt = vi.fn();
  const isEnabledSetting = vi.fn();
  const addAdditionalBikInfo = vi.fn();
  const alerts = { showErrorAlert, showFailure, showConfirmSmsAlert: prompt, showBlockedAlert: vi.fn() };
  let templates: TemplatesService;

  const answer = async (path: string): Promise<unknown> => {
    asked(path);
    const key = [...answers.keys()].find((part) => path.includes(part));
    const found = key && answers.get(key);
    if (found === lost) throw new Error('No answer');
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
        { provide: AlertsService, useValue: alerts },
        { provide: AuthService, useValue: { clearAuthInfo: vi.fn() } },
        {
          provide: NavigationService,
          useValue: { forward, current: () => 'home', stay: () => vi.fn(), isMoving: () => false },
        },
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
    expect([first.id, first.nearestExecutionDate, first.image]).toEqual(['10', new Date(2027, 0, 5), undefined]);
    expect(second.image).toBe('data:image/png;base64,iVBO');
  });

  const milliseconds = new Date(2027, 0, 5, 10).getTime();
  it.each<[string, unknown, object[]]>([
    ['a favourite without name and status', { id: '3' }, [{ id: '3', name: '', status: 'new' }]],
    ['no record in the list', [null, template('3')], [{ id: '3' }]],
    ['an empty record in place of a list', {}, []],
    [
      'a plan dated in milliseconds',
      template('3', { status: 'planed', planInfo: { nearest_execution_date: milliseconds } }),
      [{ nearestExecutionDate: new Date(milliseconds) }],
    ],
    ['a plan without a readable date', template('3', { status: 'planed', planInfo: null }), [{ status: 'planed' }]],
  ])('reads %s', async (_, templateWithImage, list) => {
    answers.set('list/with_images', { templateWithImage });
    expect(await templates.loadTemplates()).toMatchObject(list);
    expect(templates.templates$.value).toHaveLength(list.length);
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

  it.each(['modify', 'update_order', 'delete'])(
    'asks for its list anew, until it comes, when the answer to "%s" is lost',
    async (change) => {
      await templates.loadTemplates();
      answers.set(change, lost);
      answers.set('list/with_images', lost);
      const changes = {
        modify: () => templates.modifyTemplate({ id: '3', name: 'Дача' }),
        update_order: () => templates.reorderTemplates([]),
        delete: () => templates.deleteTemplateById('3'),
      };
      await changes[change as keyof typeof changes]().catch(() => undefined);
      await expect(templates.loadTemplates()).rejects.toThrow();
      expect([ids(), templates.unclearChanges()]).toEqual([['10', '3', '2'], 1]);
      answers.set('list/with_images', { templateWithImage: template('7') });
      await templates.loadTemplates();
      expect([ids(), templates.unclearChanges()]).toEqual([['7'], 0]);
    },
  );

  it('asks for its list anew also when one comes that was asked for before the answer was lost', async () => {
    await templates.loadTemplates();
    const earlier = Promise.withResolvers<object>();
    answers.set('list/with_images', earlier.promise);
    const loading = templates.refreshTemplates();
    answers.set('list/with_images', lost).set('modify', lost);
    await expect(templates.modifyTemplate({ id: '3', name: 'Дача' })).rejects.toThrow();
    const newer = templates.loadTemplates().catch(() => undefined);
    earlier.resolve({ templateWithImage: template('3') });
    await Promise.all([loading, newer]);
    expect([ids(), templates.unclearChanges()]).toEqual([['3'], 1]);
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
    const corrBankBik = new FormControl('', Validators.minLength(9));
    const form = new FormGroup({ corrBankBik, amount: new FormControl('5') });
    const fields = ['corrBankBik', 'amount', 'corrInn'].map((controlName) =>
      paymentFormField({ title: '', controlName, type: 'input' }),
    );
    templates.fillFormFromTemplate(template('3', { corrBankBik: '044', amount: '', corrInn: '77' }), form, fields);
    expect(form.value).toEqual({ corrBankBik: '044', amount: '5' });
    expect(addAdditionalBikInfo).toHaveBeenCalledWith('044', fields[0], expect.any(Function));
    expect(corrBankBik.touched, 'it shows in red').toBe(true);
  });

  describe('a regular payment', () => {
    const right = { confirmResult: { success: 'true', leftAttempts: '0' } };
    const plan = { planed: 'true', trigger_type: 'month', hour: 9, day: '5', nearest_execution_date: '2027-01-05' };
    const planned = () => templates.templates$.value?.find(({ status }) => status === 'planed');
    let save: () => Promise<true>;

    beforeEach(async () => {
      await templates.loadTemplates();
      answers.set('plan/get_by_id', plan);
      answers.set('plan/request', { docId: '9', confirmData: { type: 'NOTIFY', text: 'Код', leftAttempts: '3' } });
      answers.set('plan/confirm', right);
      prompt.mockResolvedValue({ code: '1 2&3' });
      const flow = TestBed.runInInjectionContext(() => new DocumentFlow());
      save = () => templates.savePlanTemplate(request, flow);
    });

    it('needs no code when the bank asks for none, and shows even when the bank does not tell its day', async () => {
      answers.set('plan/request', { confirmData: { type: 'NONE' } });
      answers.set('plan/get_by_id', new Error('Нет связи'));
      expect(await save()).toBe(true);
      expect(planned()).toMatchObject({ id: '3' });
      expect(prompt).not.toHaveBeenCalled();
    });

    it('is in the list as soon as its code was right', async () => {
      expect(await save()).toBe(true);
      expect(asked).toHaveBeenCalledWith(expect.stringContaining('docId=9&type=NOTIFY&result=1%202%263'));
      expect(planned()?.nearestExecutionDate).toEqual(new Date(2027, 0, 5));
    });

    it('that failed is ended once, just before the new one is ordered', async () => {
      answers.set('list/with_images', { templateWithImage: template('3', { status: 'error' }) });
      await templates.refreshTemplates();
      const ordered = () => asked.mock.calls.flat().filter((path: string) => /plan.(cancel|request)/.test(path));
      await templates.resumePlanTemplateWithError('3');
      expect(ordered()).toEqual([]);

      answers.set('plan/cancel', { result: 'false', errorMessage: 'Нельзя' });
      await expect(save()).rejects.toMatchObject({ errorText: 'Нельзя' });
      answers.set('plan/cancel', { result: 'true' });
      prompt.mockRejectedValueOnce('confirmCancel');
      await expect(save()).rejects.toBe('confirmCancel');
      await save();
      expect(ordered().map((path: string) => path.split(/[/?]/)[4])).toEqual([
        'cancel',
        'cancel',
        'request',
        'request',
      ]);
    });

    it.each([
      ['goes on with a plan that the bank has', 'plan/confirm', plan, true],
      ['goes on with a plan that the bank has', 'plan/request', plan, true],
      ['warns when it has another one, of before', 'plan/confirm', { ...plan, day: '6' }, expect.any(PerhapsDone)],
      ['warns when it has none yet', 'plan/request', {}, expect.any(PerhapsDone)],
    ])('%s after the answer to "%s" was lost', async (_, lost, kept, outcome) => {
      vi.useFakeTimers();
      answers.set(lost, {});
      answers.set('plan/get_by_id', kept);
      const saved = save().catch((error: unknown) => error);
      await vi.advanceTimersByTimeAsync(10_000);
      vi.useRealTimers();
      expect(await saved).toEqual(outcome);
      await templates.deleteTemplateById('2');
      expect(ids(), 'it shows what he changes').toEqual(['10', '3']);
      asked.mockClear();
      await templates.loadTemplates();
      expect(asked, 'the list is asked for anew while it may be wrong').toHaveBeenCalledTimes(outcome === true ? 0 : 1);
    });

    it.each<[string, () => void, unknown]>([
      ['the prompt was cancelled', () => prompt.mockRejectedValue('confirmCancel'), 'confirmCancel'],
      [
        'no attempts are left',
        () => answers.set('plan/confirm', { confirmResult: { success: 'false', leftAttempts: '0' } }),
        { type: 'NOTIFY', result: 'leftAttempts' },
      ],
    ])('is not planned when %s', async (_, arrange, failure) => {
      arrange();
      await expect(save()).rejects.toEqual(failure);
      expect(planned()).toBeUndefined();
    });
  });
});
