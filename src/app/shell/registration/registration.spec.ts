import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { RegistrationCredentialsService, type PasswordComplexitySettings } from './registration-credentials.service';
import { RegistrationPersonalService } from './registration-personal.service';
import { RegistrationSettingsService } from './registration-settings.service';

const publicGet = vi.fn();
const publicPost = vi.fn();

beforeEach(() => {
  publicPost.mockReset();
  TestBed.configureTestingModule({ providers: [{ provide: ApiService, useValue: { publicGet, publicPost } }] });
});

const fieldsInfo = ['docser', 'captchaAnswer', 'agreeRules', 'phone', 'captchaEncodedAnswer', 'nickname'].map(
  (fieldName) => ({ fieldName, show: '1', required: 'true' }),
);
const agreement = [
  { name: 'AGREE_RULES/ENABLED', value: '1' },
  { name: 'AGREE_RULES/TEXT', value: 'Согласен' },
];

describe('the settings', () => {
  it.each([
    [{ modes: 'CARD' }, [0]],
    [{ modes: ['PHONE_NUMBER', 'ACCOUNT', 'FACE'] }, [1, 3]],
    [{ modes: ['FACE'] }, []],
    [{ modes: [] }, []],
    [null, []],
  ])('offer by %j the modes %j', async (answer, ids) => {
    publicGet.mockResolvedValueOnce(answer);
    const service = TestBed.inject(RegistrationSettingsService);
    const settings = await service.getSettings();
    expect(service.getRegistrationModes(settings).map(({ id }) => id)).toEqual(ids);
    expect(settings.enabled).toBe(ids.length > 0);
  });

  it.each([
    ['the bank refuses', { status: 500, error: { errorText: 'Регистрация закрыта' } }, true],
    ['the bank knows no registration', { status: 404, error: '' }, true],
    ['the answer is lost', { status: 0, error: {} }, false],
    ['a gateway is busy', { status: 429, error: '<html>' }, false],
  ])('say that there is no registration when %s: %o', async (_, failure, isOff) => {
    publicGet.mockRejectedValueOnce(failure);
    const settings = TestBed.inject(RegistrationSettingsService).getSettings();
    if (isOff) await expect(settings).resolves.toMatchObject({ enabled: false });
    else await expect(settings).rejects.toBe(failure);
  });
});

describe('the personal data', () => {
  const formFor = async (mode: number, docSettings = agreement) => {
    publicGet.mockResolvedValueOnce({ modes: 'CARD', docSettings, fieldsInfo });
    const settings = await TestBed.inject(RegistrationSettingsService).getSettings();
    return TestBed.inject(RegistrationPersonalService).getPersonalForm(settings, mode);
  };

  it.each([
    [0, ['phone of digits', 'cardNumber of digits', 'docser', 'nickname']],
    [3, ['docser', 'nickname', 'phoneSms of digits']],
  ])('in mode %i show the fields %j', async (mode, names) => {
    const { formFields, captcha, agreeRules } = await formFor(mode);
    const shown = formFields.map(
      ({ controlName, numberKeyboard }) => controlName + (numberKeyboard ? ' of digits' : ''),
    );
    expect(shown).toEqual(names);
    expect([captcha, agreeRules.enabled]).toEqual([true, true]);
  });

  it('reach the bank without masks and without what was left empty', async () => {
    const { form } = await formFor(0);
    form.patchValue({ phone: '+7 (916) 555-0134', cardNumber: '2200-1200-0000-447', docser: '4012', agreeRules: true });
    expect(form.get('cardNumber')?.errors).toEqual({ card: true });
    form.patchValue({ cardNumber: '2200-1200-0000-4471' });

    publicPost.mockResolvedValueOnce({ docId: '1', clientUuid: 'u' });
    await TestBed.inject(RegistrationPersonalService).submit(form.value);
    expect(publicPost).toHaveBeenCalledExactlyOnceWith('rest/public/client_registration', {
      ...{ phoneSms: '79165550134', cardNumber: '2200120000004471', docser: '4012', agreeRules: true, mode: 0 },
    });
  });

  it('do not wait for an agreement that the bank has switched off', async () => {
    const { form } = await formFor(0, []);
    expect(form.get('agreeRules')?.enabled).toBe(false);
  });
});

describe('the new password', () => {
  const off: PasswordComplexitySettings = {
    needSimplePassCheck: false,
    usePasswordDifferentLanguage: false,
    usePasswordDifferentRegister: false,
    usePasswordDigits: false,
    usePasswordSpecChar: false,
  };

  it.each([
    [{ passwordMinLength: 8 }, 'Abcdefgh', 'Хороший пароль'],
    [{ passwordMinLength: 8 }, 'abc', 'Слабый пароль'],
    [{ passwordMinLength: 8 }, 'Abcdef12-ж', 'Отличный пароль'],
    [{ usePasswordSpecChar: true }, 'Abcdef12', 'Слабый пароль'],
    [{ passwordAllowedSymbols: 'abc' }, 'cab', 'Хороший пароль'],
    [{ passwordAllowedSymbols: 'abc' }, 'cabd', 'Слабый пароль'],
    [{ passwordAllowedSymbols: 'abc' }, '', 'Слабый пароль'],
    [{}, 'a', 'Хороший пароль'],
  ])('by %j "%s" is: %s', (rules, password, level) => {
    const service = TestBed.inject(RegistrationCredentialsService);
    expect(service.checkPasswordComplexity(password, { ...off, ...rules }).level).toBe(level);
  });
});
