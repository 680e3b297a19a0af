import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { UserDataService } from '@app/core/customer/user-data.service';
import { SbpHelper } from './sbp-helper.service';

function helper(client: Promise<object> = Promise.reject(new Error('500'))): SbpHelper {
  const userData = { userData: {}, getClientInfo: () => client };
  client.catch(() => undefined);
  TestBed.configureTestingModule({ providers: [{ provide: UserDataService, useValue: userData }] });
  return TestBed.inject(SbpHelper);
}

it.each([
  [[], '89161234567', '8'],
  [['374', '375', '7'], '89161234567', '7'],
  [['374', '7', '8'], '89161234567', '8'],
  [['374', '8'], '79161234567', '8'],
  [['374', '380'], '79161234567', '7'],
])('with the countries %j the number %s gets the code %s', (codes, digits, code) => {
  const sbp = helper();
  sbp.sbpCountryCodes$.next(codes.map((codeE164) => ({ id: codeE164, codeE164, countryName: codeE164 })));
  expect(sbp.getRussianPhoneCountryCode(digits)).toBe(code);
  expect(sbp.hasRussiaCountry()).toBe(codes.includes(code));
});

it("puts the customer's phone into the texts of the agreement", async () => {
  const settings = [
    { name: 'SBP/AGREE_TXT', value: 'Для {PHONE}, {PHONE}' },
    { name: 'AGREE_RULES/SHOW_CHECKBOX', value: '1' },
  ];
  expect(await helper(Promise.resolve({ phone: '$&16' })).prepareSbpConnectAgreeRulesSettings(settings)).toEqual({
    show: true,
    agreeText: 'Для $&16, {PHONE}',
    notAgreeText: '',
    showUrl: false,
    defaultValue: false,
  });
});

it('leaves the placeholder empty when the phone is unknown', async () => {
  expect(await helper().replacePhone('Для {PHONE}', '{PHONE}')).toBe('Для ');
});
