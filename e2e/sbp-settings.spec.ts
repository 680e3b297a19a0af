import type { Page } from '@playwright/test';
import type { App } from './support/app.ts';
import { expect, test } from './support/test.ts';

const button = (app: App, name: string) => app.view.getByRole('button', { name, exact: true });

/** Types the code into the prompt that asks that question. */
async function enterCode(page: Page, question: string, code: string): Promise<void> {
  const prompt = page.locator('ion-alert', { hasText: question });
  await prompt.getByRole('textbox').fill(code);
  await prompt.getByRole('button', { name: 'OK' }).click();
}

test('the default bank is set by a code of the payment system, and not deleted without one', async ({
  app,
  bank,
  page,
}) => {
  await app.signIn();
  await app.go('other/sbp-setup');
  await app.view.getByText('Установить банк по умолчанию в СБП').click();
  await expect(app.view.getByText('для номера +7')).toBeVisible();
  for (const [answer, told] of [
    [{ status: 500, body: { errorText: 'Сбой в модуле' } }, 'Установка банка по умолчанию не удалась. Повторите'],
    [{ body: '' }, 'Ошибка сервера'],
  ] as const) {
    await bank.fault({ path: 'rest/personal/sbp/document/create/setdefaultbank', ...answer });
    await button(app, 'Установить').click();
    await enterCode(page, 'Введите полученный код', '000000');
    await app.answer(told, 'ОК');
  }
  await button(app, 'Установить').click();
  await enterCode(page, 'Введите полученный код', '12x3');
  const code = page.locator('ion-alert').getByRole('textbox');
  await expect(code).toHaveValue('123');
  await code.fill('123456');
  // A seventh digit pushes out none of the six, and the caret stays where it is.
  for (const key of ['Home', 'ArrowRight', '7']) await code.press(key);
  await expect(code).toHaveValue('123456');
  for (const key of ['Backspace', '0']) await code.press(key);
  await expect(code).toHaveValue('023456');
  // The keyboard offers the code of the SMS, and types it all at once.
  await page.keyboard.insertText('654321');
  await expect(code).toHaveValue('654321');
  await enterCode(page, 'Введите полученный код', '000000');
  await enterCode(page, 'Введен неверный код подтверждения', await bank.code());
  await expect(app.view.getByText('установлен как банк по умолчанию')).toBeVisible();
  await expect(button(app, 'Установить')).toBeHidden();

  await bank.settings({ 'SBP/IDENTIFY': '3011' });
  await app.go('other/spb-delete-bank');
  await app.tick();
  await button(app, 'Продолжить').click();
  await app.answer('Система быстрых платежей не отправила код', 'ОК');
  await bank.settings({ 'SBP/IDENTIFY': '0' });
  await button(app, 'Продолжить').click();
  // An empty answer doesn't tell that the code was wrong.
  await bank.fault({ path: 'rest/personal/sbp/document/create/doc_sbp_del_defaultbank', body: '' });
  await enterCode(page, 'Вам направлен одноразовый пароль', '000000');
  await app.answer('Ошибка сервера', 'ОК');
  await button(app, 'Продолжить').click();
  await expect(page.getByText('Вам направлен одноразовый пароль')).toBeVisible();
  await enterCode(page, 'Вам направлен одноразовый пароль', await bank.code());
  await expect(app.view.getByText('успешно удалён')).toBeVisible();
  await button(app, 'Вернуться на главную').click();
  await app.expectPage('home');
  expect((await bank.documents()).map(({ docType }) => docType)).toEqual([
    'doc_sbp_set_defaultbank',
    'doc_sbp_del_defaultbank',
  ]);
});

test('the buttons work after a failed loading, and where the bank has no rules to tick and no account to choose', async ({
  app,
  bank,
  page,
}) => {
  await bank.settings({ 'AGREE_RULES/ENABLED': 'false', SELECT_DEFAULT_SBP_ACCOUNT: 'false' });
  await app.signIn();
  // Page and agreement fail together: one alert, and one tap asks for both again.
  await bank.fault({ path: 'rest/personal/sbp/', drop: 'before', times: 99 });
  await app.go('other/sbp-bank');
  await expect(app.view.getByText('Повторить')).toHaveCount(1);
  await expect(page.locator('ion-loading')).toHaveCount(0);
  await expect(page.locator('ion-alert')).toHaveCount(1);
  await app.answer('Ошибка сервера', 'ОК');
  await bank.mend();
  await button(app, 'Повторить').click();
  await expect(app.view.getByRole('heading', { level: 1 })).toBeFocused();
  await button(app, 'Установить').click();
  await expect(page.getByText('Введите полученный код')).toBeVisible();
  // The whole message, as he has copied it.
  await expect(page.locator('ion-alert').getByRole('textbox')).toBeFocused();
  await page.keyboard.insertText(`Код: ${await bank.code()}. Никому его не говорите`);
  await page.keyboard.press('Enter');
  await expect(app.view.getByText('Отправлено')).toBeVisible();

  await app.go('other/spb-delete-bank');
  await button(app, 'Продолжить').click();
  await expect(page.getByText('Вам направлен одноразовый пароль')).toBeVisible();
  await bank.fault({ path: 'rest/personal/sbp/document/create/doc_sbp_del_defaultbank', drop: 'before' });
  await enterCode(page, 'Вам направлен одноразовый пароль', await bank.code());
  await app.answer('Ошибка сервера', 'ОК');

  await app.go('other/sbp-agreement');
  await button(app, 'Сохранить').click();
  await app.answer('Вы уже подключены к СБП', 'Ок');
});

test('an account is connected to SBPay, which is told so; a refusal connects none', async ({ app, bank, phone }) => {
  await app.signIn();
  await phone.play('openLink', 'bank://sbpay/tokenIntent/refused');
  await app.expectPage('other/sbp-pay-setup');
  await app.tick();
  await button(app, 'Подключить').click();
  await app.answer('Счёт нельзя подключить к СБПэй', 'ОК');
  await phone.play('back');
  await app.expectPage('home');

  await phone.play('openLink', 'bank://sbpay/tokenIntent/T100');
  await app.expectPage('other/sbp-pay-setup');
  await app.tick();
  await button(app, 'Подключить').click();
  await app.confirm();
  await app.expectPage('home');
  await expect.poll(() => phone.opened()).toHaveLength(2);

  // The fast payment system's own app has identified the customer, so the bank asks for no code.
  await phone.play('openLink', 'bank://sbpay/tokenIntent/ready');
  await app.expectPage('other/sbp-pay-setup');
  await app.tick();
  await button(app, 'Подключить').click();
  await expect.poll(() => phone.opened()).toHaveLength(3);
  const joined = await bank.documents('request_sbp_joining_acc');
  expect(joined.map(({ confirmed }) => confirmed)).toEqual([false, true, true]);
  expect(await phone.opened()).toEqual([
    'sbpay://tokenIntent/refused/failed',
    'sbpay://tokenIntent/T100/success',
    `sbpay://tokenIntent/challenge-${joined[2].id}/joined`,
  ]);
});

test('a customer leaves fast payments by a switch, and joins again by a link', async ({ app, bank, page, phone }) => {
  await app.signIn();
  // A switch that can't be read leaves no gap.
  await bank.fault({ path: 'rest/personal/sbp/connect_agree/check', drop: 'before', times: 2 });
  await app.go('other/sbp-setup');
  await expect(app.view.locator('app-icon-list-item').first()).toContainText('Оплата начислений');
  await app.go('home', undefined, 'root');
  await app.go('other/sbp-setup');
  const agreement = app.view.getByRole('switch', { name: 'Включить переводы через СБП' });
  await expect(agreement).toHaveAttribute('aria-checked', 'true');
  await agreement.click();
  await expect(page.getByText('Отключение СБП для номера')).toBeVisible();
  await page.locator('ion-alert').getByRole('button', { name: 'Отмена' }).click();
  await expect(agreement).toHaveAttribute('aria-checked', 'true');
  await agreement.click();
  await app.confirm();
  await expect(agreement).toHaveAttribute('aria-checked', 'false');

  await phone.play('openLink', 'https://sbp.example/agreement');
  await app.expectPage('other/sbp-agreement');
  await expect(button(app, 'Сохранить')).toBeDisabled();
  await app.tick();
  await button(app, 'Сохранить').click();
  await app.confirm();
  await app.expectPage('home');
  await app.go('other/sbp-agreement');
  await app.tick();
  await button(app, 'Сохранить').click();
  await app.answer('Вы уже подключены к СБП', 'Ок');
  await app.expectPage('home');
  expect((await bank.documents('request_sbp_connect_agree')).map(({ confirmed }) => confirmed)).toEqual([true, true]);
});

test('who has joined on a page of the menu finds the switch on, although the menu was told before', async ({
  app,
  page,
  phone,
}) => {
  const check = 'rest/personal/sbp/connect_agree/check';
  await app.signIn('second');
  // The second customer is first shown the notice of his loan.
  await app.expectPage('rfcl/notification');
  const early = await app.hold(check);
  await app.go('other/sbp-setup', undefined, 'root');
  await early.answered;
  // The next page is answered at once.
  await page.route(`**/${check}`, (route) => route.continue());
  await app.view.getByText('Установить банк по умолчанию в СБП').click();
  await app.tick('Включить переводы через СБП');
  await app.confirm();
  await expect(button(app, 'Установить')).toBeEnabled();
  await early.release();
  await phone.play('back');
  await app.expectPage('other/sbp-setup');
  const agreement = app.view.getByRole('switch', { name: 'Включить переводы через СБП' });
  await expect(agreement).toHaveAttribute('aria-checked', 'true');
});

test('who has no account to choose reads why the button stays grey', async ({ app, page, phone }) => {
  await app.signIn();
  const says = async (name: string): Promise<void> => {
    await expect(app.view.getByRole('status')).toHaveText('Нет доступных счетов');
    await expect(button(app, name)).toBeDisabled();
  };
  await page.route(/sbp\/.+\/info\/products/, async (route) => {
    const response = await route.fetch();
    if (!response.ok()) return route.fulfill({ response });
    await route.fulfill({ response, json: { ...((await response.json()) as object), accIdProducts: {} } });
  });
  await phone.play('openLink', 'https://sub.sbp.example/KNIGI');
  await app.expectPage('sbp-sub-create');
  await app.tick();
  await says('Привязать счет');
  await app.go('other/sbp-pay-setup', { tokenIntentId: 'T100' });
  await app.tick();
  await says('Подключить');
  await app.go('other/sbp-set-pull-banks', { transferBank: { memberId: '1', memberNameRus: 'Банк', enabled: true } });
  // The bank names the account that it debits.
  await expect(app.view.getByRole('status')).toHaveText('Нет доступных счетов');
  await expect(button(app, 'Подтвердить')).toBeEnabled();
});
