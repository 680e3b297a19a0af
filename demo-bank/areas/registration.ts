import { randomInt, randomUUID } from 'node:crypto';
import { Refusal, type Area, type Captcha, type Confirmation } from '../core/area.ts';
import type { Customer, Product, Secret } from '../core/customer.ts';
import { hashed } from '../core/gate.ts';
import { agreement } from '../core/lists.ts';

const byPhone = 3;

interface Registration {
  customer: Customer;
  confirmation: Confirmation;
  clientUuid: string;
  mode: number;
  confirmed: boolean;
}

/** Registration of a new customer and recovery of the sign-in data. */
export const registration: Area = (bank) => {
  const captchas = new Map<string, Captcha>();
  const registrations = new Map<string, Registration>();

  bank.get('rest/public/client_registration/info/setup', () => ({
    modes: ['CARD', 'ACCOUNT', 'CONTRACT', 'PHONE_NUMBER'],
    docSettings: bank.docSettings(
      agreement('Я согласен с правилами дистанционного обслуживания', 'Правила дистанционного обслуживания'),
    ),
    fieldsInfo: [
      { fieldName: 'docser', show: '1', required: '1' },
      { fieldName: 'docnum', show: '1', required: '1' },
      { fieldName: 'agreeRules', show: '1', required: '1' },
      { fieldName: 'captchaEncodedAnswer', show: '1', required: '1' },
      { fieldName: 'captchaAnswer', show: '1', required: '1' },
    ],
  }));

  bank.get('rest/public/captcha', () => {
    const captcha = bank.captcha();
    const encodedCaptcha = randomUUID();
    captchas.set(encodedCaptcha, captcha);
    return {
      image: Buffer.from(captcha.picture).toString('base64'),
      encodedCaptcha,
      infoMessage: 'Введите код с картинки',
      refreshText: 'Обновить картинку',
      emptyAnswerMessage: 'Введите код с картинки',
    };
  });

  bank.post('rest/public/client_registration', ({ body }) => {
    const { captchaAnswer, captchaEncodedAnswer, mode, ...person } = body();
    const captcha = captchas.get(captchaEncodedAnswer);
    // A captcha can be answered only once.
    captchas.delete(captchaEncodedAnswer);
    if (!captcha || captcha.text !== captchaAnswer) throw new Refusal('Неверный код с картинки');
    const customer = bank.customers.find((one) => isMeant(one, person));
    if (!customer) throw new Refusal('Клиент с такими данными не найден');
    const confirmation = bank.confirmation(customer.person.phone, 'регистрация в мобильном банке');
    const clientUuid = randomUUID();
    registrations.set(confirmation.id, { customer, confirmation, clientUuid, mode: Number(mode), confirmed: false });
    return { docId: confirmation.id, clientUuid };
  });

  const find = ({ id, clientUuid }: Record<string, string>): Registration => {
    const found = registrations.get(id);
    if (found?.clientUuid !== clientUuid) throw new Refusal('Заявка не найдена');
    return found;
  };

  bank.post('rest/public/client_registration/confirm', ({ query }) => {
    const found = find(query);
    const { success, leftAttempts, message } = found.confirmation.check(query['authCode']);
    if (success !== 'true') return { errorMessage: `${message}. `, authAttemptCount: leftAttempts };
    found.confirmed = true;
    if (found.mode !== byPhone) return {};
    // Who only proves his phone gets his old login and a new password.
    const { customer } = found;
    const password = `Zarya${randomInt(1000, 10_000)}`;
    renew(customer, customer.login, hashed(password, randomUUID(), 'sha256'));
    bank.sms(customer.person.phone, `Ваш новый пароль: ${password}`);
    return { login: customer.login };
  });

  bank.get('rest/public/client_registration/send_again', ({ query }) => {
    const found = find(query);
    found.confirmation = bank.confirmation(found.customer.person.phone, 'регистрация в мобильном банке');
    return {};
  });

  bank.post('rest/public/client_registration/login_pass_input', ({ query, body }) => {
    const { customer, confirmed } = find(query);
    if (!confirmed) throw new Refusal('Заявка не подтверждена');
    const { username, password, hashAlg, salt } = body();
    if (!username) {
      return {
        systemHashPasswordAlg: 'sha256',
        passwordMinLength: '8',
        needSimplePassCheck: 'true',
        usePasswordDifferentRegister: 'true',
        usePasswordDigits: 'true',
        usePasswordSpecChar: 'false',
        usePasswordDifferentLanguage: 'false',
      };
    }
    if (bank.customers.some(({ login }) => login !== customer.login && login === username)) {
      return { error: 'true', errorMessage: 'Этот логин уже занят' };
    }
    renew(customer, username, { hashAlg: hashAlg as Secret['hashAlg'], salt, hash: password });
    registrations.delete(query['id']);
    return {};
  });
};

/** A new password ends the registration of the customer's phones. */
function renew(customer: Customer, login: string, password: Secret): void {
  customer.login = login;
  customer.password = password;
  customer.devices.length = 0;
}

function isMeant({ person, products }: Customer, sent: Record<string, string>): boolean {
  const { docser, docnum, phoneSms, cardNumber, accNumber, contractNumber } = sent;
  if (docser !== person.docSer || docnum !== person.docNum) return false;
  if (phoneSms) return phoneSms === person.phone;
  const fits = ({ number, cardNumber: masked, contractNumber: contract }: Product): boolean =>
    (!!cardNumber && cardNumber.slice(0, 6) + cardNumber.slice(-4) === masked?.replaceAll('*', '')) ||
    (!!accNumber && accNumber === number) ||
    (!!contractNumber && contractNumber === contract);
  return products.some(fits);
}
