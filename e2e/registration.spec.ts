import { expect, test } from './support/test.ts';

test('a customer registers by his card and signs in with what he chose', async ({ page, app, bank }) => {
  const editor = page.locator('app-modal-payment-form');
  const line = editor.getByRole('textbox');
  const fill = async (...values: string[]) => {
    for (const [step, value] of values.entries()) {
      if (step) await expect(line).toHaveValue('');
      await line.fill(value);
      await page.keyboard.press('Enter');
    }
  };
  await bank.settings({ captcha: '12345' });
  await bank.fault({ path: 'rest/public/client_registration/info/setup', status: 502 });
  await app.start();
  await page.getByRole('button', { name: 'Регистрация' }).click();
  await page.getByRole('button', { name: 'Повторить' }).click();
  await page.getByRole('button', { name: 'По номеру банковской карты' }).click();
  await page.getByText('Номер карты').click();
  await fill('2200120000004471', '4012', '118203');
  await expect(page.getByRole('button', { name: 'Номер карты: 2200-1200-0000-4471' })).toBeVisible();

  const goOn = page.getByRole('button', { name: 'Далее' });
  const picture = page.getByRole('textbox', { name: 'Введите код с картинки' });
  await expect(editor).toBeHidden();
  await page.getByRole('checkbox').press('Space');
  await picture.fill('00000');
  await goOn.click();
  await app.answer('Неверный код с картинки', 'Ок');
  await expect(picture).toHaveValue('');
  await picture.fill('12345');
  await goOn.click();

  const code = page.getByRole('alertdialog').getByRole('textbox');
  await code.fill('000000');
  await app.answer('На ваш номер телефона отправлено сообщение', 'OK');
  await expect(page.getByText('Осталось 2 попытки')).toBeVisible();
  await bank.fault({
    path: 'rest/public/client_registration/send_again',
    body: { errorCode: '1', errorText: 'Новый код можно запросить через минуту' },
  });
  await app.answer('Осталось 2 попытки', 'Отправить повторно');
  await app.answer('Новый код можно запросить через минуту', 'Ок');
  await code.fill(await bank.code());
  await app.answer('Осталось 2 попытки', 'OK');
  // The bank takes each picture once.
  await app.expectPage('registration/credentials');
  await page.goBack();
  await expect(picture).toHaveValue('');
  await picture.fill('12345');
  await goOn.click();
  await code.fill(await bank.code());
  await app.answer('На ваш номер телефона отправлено сообщение', 'OK');

  await page.locator('page-registration-credentials').getByText('Логин').click();
  await line.fill('Әминә');
  await expect(editor.getByText('только русские и латинские буквы')).toBeVisible();
  await fill('sasha');
  await expect(line).toHaveValue('');
  await line.fill('Zarya2027');
  await expect(page.getByText('Хороший пароль')).toBeVisible();
  await fill('Zarya2027', 'Zarya2027');
  const chosen = page.locator('page-registration-credentials').getByRole('button', { name: /^Пароль/ });
  await expect(goOn).toBeEnabled();
  await chosen.click();
  await editor.getByRole('button', { name: 'Сбросить' }).click();
  await expect(editor).toBeHidden();
  await expect(goOn).toBeDisabled();
  await chosen.click();
  await fill('Zarya2027');
  await editor.getByRole('button', { name: 'Применить' }).click();
  await bank.fault({ path: 'rest/public/client_registration/login_pass_input', drop: 'before' });
  await goOn.click();
  await app.answer('Возможно, регистрация уже завершена', 'Закрыть');
  await goOn.click();
  await app.answer('Регистрация / восстановление успешно пройдены', 'Войти');
  await expect(page.locator('page-login').getByRole('textbox', { name: 'Логин' })).toHaveValue('sasha');
  await expect(page.locator('page-registration-credentials')).toHaveCount(0);
  const password = page.getByRole('textbox', { name: 'Пароль' });
  await password.fill('Zarya2027');
  // As an iPhone whose capitals are on.
  await password.press('Shift+Enter');
  await expect(page.getByText('Задайте код доступа')).toBeVisible();
});

test('a customer whose new password is on its way is told so when the answer is lost', async ({ page, app, bank }) => {
  const line = page.locator('app-modal-payment-form').getByRole('textbox');
  await bank.settings({ captcha: '12345' });
  await app.start();
  for (let wrong = 0; wrong < 2; wrong++) {
    await app.enterPassword('demo', 'wrong');
    await app.answer('Неправильный логин или пароль', 'Ок');
  }
  await page.getByRole('button', { name: 'Забыли?' }).click();
  await page.getByRole('button', { name: 'По номеру телефона' }).click();
  await page.getByText('Серия паспорта').click();
  for (const value of ['4012', '118203', '0124481032']) {
    await expect(line).toHaveValue(/^(\+7 \(?)?$/);
    await line.pressSequentially(value);
    await page.keyboard.press('Enter');
  }
  await expect(line).toBeHidden();
  await page.getByRole('checkbox').press('Space');
  await page.getByRole('textbox', { name: 'Введите код с картинки' }).fill('12345');
  await page.getByRole('button', { name: 'Далее' }).click();
  const code = page.getByRole('alertdialog').getByRole('textbox');
  await expect(code).toBeVisible();
  await code.fill(await bank.code());
  await bank.fault({ path: 'rest/public/client_registration/confirm', drop: 'after' });
  await app.answer('На ваш номер телефона отправлено сообщение', 'OK');
  await app.answer('Возможно, регистрация уже завершена', 'Войти');
  const [password] = /Zarya\d+/.exec((await bank.sms()).at(-1)!.text)!;
  await app.enterPassword('demo', password);
  await expect(page.getByText('Задайте код доступа')).toBeVisible();
});
