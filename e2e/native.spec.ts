import { PIN } from './support/app.ts';
import { Payment } from './support/payment.ts';
import { References } from './support/references.ts';
import type { NativePhone } from './support/native/phone.ts';
import { expect, test } from './support/native/test.ts';

test.use({ folder: 'dist/phone' });

test('the page about an outdated web view is seen', async ({ page, native }) => {
  await page.goto('/outdated.html');
  await expect.poll(() => native.hasSplashScreen).toBe(false);
});

test('a customer whom the bank knows by his cookies has to prove himself all the same', async ({
  page,
  app,
  bank,
  native,
}) => {
  const expectRefused = async () => {
    await page.clock.runFor(301_000);
    await expect(page.getByText('Введите код доступа')).toBeVisible();
    await expect(page.locator('app-pin-keyboard:visible')).toHaveCount(1);
    await app.enterPin('2748');
    await app.answer('Неправильный ПИН-код', 'Ок');
  };
  await page.clock.install();
  native.http.knowsByCookie = true;
  await bank.settings({ passwordExpired: true, captcha: '12345' });
  // The web view doesn't know the bank's certificate.
  await page.route('**/rest/public/captcha/**', (route) => route.abort());
  await app.start();
  for (let wrong = 0; wrong < 2; wrong++) {
    await app.enterPassword('demo', 'wrong');
    await app.answer('Неправильный логин или пароль', 'Ок');
  }
  const width = () => page.getByAltText('Captcha').evaluate((picture: HTMLImageElement) => picture.naturalWidth);
  await expect.poll(width).toBeGreaterThan(0);
  const code = page.getByRole('textbox', { name: 'Введите код с картинки' });
  await code.fill('12345');
  await app.enterPassword();
  await expect(page.getByText('Пароль устарел!')).toBeVisible();
  await native.back();
  await expect(page.getByText('Пароль устарел!')).toHaveCount(0);
  for (let wrong = 0; wrong < 2; wrong++) {
    await app.enterPassword('demo', 'wrong');
    await app.answer('Неправильный логин или пароль', 'Ок');
  }
  // He leaves the phone alone before the answer comes.
  await code.fill('12345');
  const letIn = async () => (await bank.requests('rest/personal/client_info')).filter(({ status }) => status === 200);
  const before = (await letIn()).length;
  await bank.fault({ path: 'rest/personal/client_info', delay: 1000 });
  await app.enterPassword();
  await page.clock.runFor(301_000);
  await expect.poll(async () => (await letIn()).length).toBe(before + 1);
  await app.enterPassword('demo', 'wrong');
  await app.answer('Неправильный логин или пароль', 'Ок');

  await bank.settings({ passwordExpired: false });
  await app.enterPassword();
  await app.choosePin();
  const skip = page.getByText('Пропустить', { exact: true });
  await expect(skip).toBeVisible();
  native.http.breaksOff = true;
  await skip.click();
  await app.answer('Проверьте наличие сети', 'OK');
  native.http.breaksOff = false;
  await expectRefused();
  await app.enterPin();
  await app.skipGuide();
  await app.answer('Разрешить устройству принимать PUSH-уведомления?', 'Нет');

  await app.go('other/settings');
  await page.getByText('Сменить код доступа').click();
  await bank.fault({ path: 'rest/personal/pin/confirm/v3', drop: 'after' });
  for (const title of ['новый код', 'Подтвердите']) {
    await expect(page.locator('ion-modal')).toContainText(title);
    await app.enterPin('8365');
  }
  await expect(page.locator('ion-alert').getByRole('textbox')).toHaveValue(/^\d{6}$/);
  await page.getByRole('button', { name: 'Подтвердить' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await expectRefused();
  await app.enterPin('8365');
  await app.expectPage('home');
});

/** None of them keeps a customer out who signs in by his finger. */
const troubles: Record<string, Partial<NativePhone>> = {
  'Android does not take it for connected': { isValidated: false },
  'the first touches are not recognised': { failedTouches: 2 },
  'the keystore is busy': { strictKey: 'busy' },
  'an iPhone hides its flags from the app': { hidesFlags: true },
};

test('who has the app read to him can choose a date, and is not locked out after five minutes', async ({
  page,
  app,
  native,
}) => {
  await page.clock.install();
  await app.signInFirstTime();
  await app.answer('Разрешить устройству принимать PUSH-уведомления?', 'Нет');
  native.readsAloud = true;
  await app.go('operations', undefined, 'root');
  await page.getByRole('button', { name: 'За 3 месяца' }).click();
  await page.getByRole('button', { name: 'Выбрать период' }).click();
  // By a tap on its middle.
  await page.getByRole('combobox', { name: 'День' }).click();
  await page.getByRole('button', { name: 'Отмена' }).click();
  await app.go('home', undefined, 'root');
  // The phone needs a moment for each answer.
  for (let minute = 0; minute < 10; minute++) await page.clock.runFor(60_000);
  await app.expectPage('home');
  native.readsAloud = false;
  await page.clock.runFor(300_000);
  await app.expectPage('pin');
});

for (const system of ['android', 'ios'] as const) {
  test.describe(`in the shell of ${system}`, () => {
    test.use({ system });

    test('the phone lets in its owner alone, and tells when it can no longer keep him', async ({
      page,
      app,
      bank,
      native,
    }) => {
      await app.start();
      native.http.certificate = 'wrong';
      await app.enterPassword();
      await app.answer('обновите, пожалуйста, приложение', 'Ок');
      native.http.certificate = 'right';
      native.http.breaksOff = true;
      await app.enterPassword();
      await app.answer('Проверьте наличие сети или попробуйте позже', 'OK');
      native.http.breaksOff = false;
      await app.enterPassword();
      native.store.fault({ call: 'write', key: 'usePin', times: 3 });
      await app.choosePin();
      await app.answer('Освободите на нём место', 'Ок');
      await app.choosePin();
      await page.getByText('Подключить', { exact: true }).click();
      await app.skipGuide();
      await app.answer('Разрешить устройству принимать PUSH-уведомления?', 'Нет');
      expect(native.prompts).toHaveLength(1);
      const open = await native.unprotected();
      for (const secret of ['Demo2026!', PIN, '"demo"']) expect(open).not.toContain(secret);

      await app.restart();
      await app.expectPage('home');
      expect(native.prompts).toHaveLength(2);

      // A thief finds the app at its PIN page, and adds his finger in the phone's settings.
      native.passes = false;
      await app.restart();
      await expect.poll(() => native.prompts).toHaveLength(3);
      // The keys work again once the app knows that he wasn't recognised.
      await expect(async () => {
        await app.enterPin('1');
        await expect(page.getByRole('img', { name: /^Введено цифр: [^0]/ })).toBeVisible({ timeout: 1000 });
      }).toPass();
      await native.leave(() => Object.assign(native, { enrolled: 'thief', passes: true }));
      await page.getByRole('button', { name: /^Войти по/ }).click();
      await app.answer('Используемый отпечаток был изменён или удалён', 'OK');
      await app.expectPage('pin');
      await app.enterPin();
      await page.getByText('Подключить', { exact: true }).click();
      await app.expectPage('home');
      expect(native.prompts).toHaveLength(4);

      native.enrolled = 'another thief';
      await app.restart();
      await app.answer('Используемый отпечаток был изменён или удалён', 'OK');
      await app.expectPage('pin');
      expect(native.prompts).toHaveLength(4);
      await app.enterPin();
      await page.getByText('Пропустить', { exact: true }).click();
      await app.expectPage('home');

      await native.leave(() => (native.hasScreenLock = false));
      await app.answer('необходимо включить блокировку экрана', 'Да');
      await native.leave(() => (native.hasScreenLock = true));
      await app.expectPage('login');
      await app.enterPassword();
      await app.choosePin();
      await page.getByText('Подключить', { exact: true }).click();
      await app.expectPage('home');

      // The next customer wants no pushes, nor those of the last one. An iPhone would go on with the same token.
      const token = native.pushToken;
      native.passes = false;
      await app.restart();
      await expect.poll(() => native.prompts).toHaveLength(6);
      await page.getByRole('button', { name: 'Выход' }).click();
      await app.enterPassword('second');
      await app.choosePin();
      await page.getByText('Пропустить', { exact: true }).click();
      await app.answer('Разрешить устройству принимать PUSH-уведомления?', 'Нет');
      await expect.poll(() => native.pushToken).toBe(system === 'ios' ? token : undefined);
      // He changes his mind.
      await app.go('other/settings');
      await app.view.getByRole('switch', { name: /PUSH/ }).click();
      const heard = async () => (await bank.requests('rest/personal/notify/xmpp/registration_device')).at(-1)?.path;
      await expect.poll(async () => (await heard())?.includes(`push_id=${native.pushToken}&`)).toBe(true);
    });

    test('the phone lets in its owner whatever befalls it', async ({ page, app, native }) => {
      await page.clock.install();
      await app.start();
      await app.enterPassword();
      await app.choosePin();
      await page.getByText('Подключить', { exact: true }).click();
      await app.skipGuide();
      await app.answer('Разрешить устройству принимать PUSH-уведомления?', 'Да');
      for (const [name, trouble] of Object.entries(troubles))
        await test.step(name, async () => {
          Object.assign(native, trouble);
          await app.restart();
          await app.expectPage('home');
        });
      await test.step('he comes back after six minutes', async () => {
        const before = native.prompts.length;
        await native.leave(() => page.clock.fastForward(360_000));
        await expect.poll(() => native.prompts.length).toBe(before + 1);
        await app.expectPage('home');
        await expect(page.getByRole('alertdialog')).toHaveCount(0);
      });
      await test.step('a push brings him back after six minutes', async () => {
        const push = { title: 'Вход', body: 'Вы вошли с нового телефона.', event_id: '7', cloud_id: 'c7' };
        await native.leave(async () => {
          await page.clock.fastForward(360_000);
          await native.push(push, true);
        });
        await app.answer(push.body, 'OK');
        await app.expectPage('home');
      });
      if (system === 'ios')
        await test.step('it sleeps before the app is active', async () => {
          let isActive = false;
          void native.open({ url: 'bank://nothing' }).then(() => (isActive = true));
          // When it wakes, whatever was timed is due.
          while (!isActive) await page.clock.fastForward(3000);
          await app.expectPage('home');
        });
      await test.step('he locks the phone instead of answering', async () => {
        native.locksAtPrompt = true;
        await app.restart();
        await expect.poll(() => native.locksAtPrompt).toBe(false);
        await native.leave();
        await page.getByRole('button', { name: /^Войти по/ }).click();
        await app.expectPage('home');
      });
      const expectNoPushes = async (title: RegExp) => {
        await app.restart();
        await app.expectPage('home');
        await app.go('other/settings');
        const pushes = app.view.getByRole('switch', { name: title });
        await expect(pushes).toBeDisabled();
        await expect(pushes).not.toBeChecked();
      };
      if (system === 'android') {
        native.hasGoogle = false;
        await expectNoPushes(/^PUSH-уведомления.*Нужны сервисы Google/);
        native.hasGoogle = true;
      }
      await native.leaveOutPushes();
      await expectNoPushes(/^PUSH-уведомления$/);
    });

    test('nothing leaves a phone that has no certificate to check the server by', async ({ app, bank, native }) => {
      native.http.certificate = 'missing';
      await app.start();
      await app.enterPassword();
      await app.answer('обновите, пожалуйста, приложение', 'Ок');
      expect(await bank.requests('rest/personal/client_info')).toEqual([]);
    });

    test('who is known to the bank gets in by his PIN after the phone has emptied the web view', async ({
      page,
      app,
      bank,
      native,
    }) => {
      await bank.settings({ 'PIN/LENGTH': 6 });
      // Android can't make a key that dies with a change of the fingers: it doesn't offer to keep the PIN under one.
      native.strictKey = 'refuses';
      await app.start();
      await app.enterPassword();
      await app.choosePin('274936');
      if (system === 'ios') await page.getByText('Подключить', { exact: true }).click();
      await app.skipGuide();
      await app.answer('Разрешить устройству принимать PUSH-уведомления?', 'Нет');
      await page.evaluate(() => localStorage.clear());
      await app.restart();
      await expect(page.locator('app-pin-dots i')).toHaveCount(6);
      await app.enterPin('274936');
      await app.skipGuide();
    });

    test('a payment that the phone can’t write down is not sent, and the next tap pays once', async ({
      page,
      app,
      bank,
      native,
    }) => {
      await app.signInFirstTime();
      await app.answer('Разрешить устройству принимать PUSH-уведомления?', 'Нет');
      await app.go('payment/selffree', { type: 'current', corrAccId: '1011' });
      await new Payment(page, app).fill('Сумма платежа', '150');
      await app.expectPage('payment/confirm');
      native.store.fault({ call: 'write', key: 'unansweredOrders', times: 3 });
      const pay = app.view.getByRole('button', { name: 'Оплатить', exact: true });
      await pay.click();
      await app.answer('Запрос в банк не отправлен', 'ОК');
      expect(await bank.requests('rest/personal/document/confirmation')).toEqual([]);
      await pay.click();
      await app.confirm();
      await expect(page.getByText('Успешно!')).toBeVisible();
      expect((await bank.documents()).map(({ confirmed }) => confirmed)).toEqual([true]);
    });

    test('a finger that was enrolled before the PIN is changed opens the new one no more than the old', async ({
      page,
      app,
      native,
    }) => {
      await app.start();
      await app.enterPassword();
      await app.choosePin();
      await page.getByText('Подключить', { exact: true }).click();
      await app.skipGuide();
      await app.answer('Разрешить устройству принимать PUSH-уведомления?', 'Нет');
      native.enrolled = 'thief';
      await app.go('other/settings');
      await page.getByText('Сменить код доступа').click();
      await app.choosePin('8365', 'новый код');
      await app.answer('Вход по биометрическим данным выключен', 'Ок');
      await expect(page.locator('ion-modal')).toBeHidden();
      await expect(app.view.getByRole('switch', { name: /^Вход по/ })).not.toBeChecked();
      await app.restart();
      await app.enterPin('8365');
      await app.expectPage('home');
    });

    test('a customer scans, calls up a contact, a file and a route, and attaches his own', async ({
      page,
      app,
      bank,
      native,
    }) => {
      const payment = new Payment(page, app);
      await app.signInFirstTime();
      await app.answer('Разрешить устройству принимать PUSH-уведомления?', 'Нет');

      await app.go('payments', undefined, 'root');
      native.qrCode = 'https://qr.sbp.example/KOFE';
      native.mayUseCamera = false;
      await app.view.getByText('Оплата по QR-коду').click();
      await app.answer('Разрешите приложению доступ к камере', 'OK');
      native.mayUseCamera = true;
      await app.view.getByText('Оплата по QR-коду').click();
      await payment.type('250');
      await payment.next('Оплатить');
      await app.expectPage('confirm');
      await payment.next('Оплатить');
      await app.confirm();
      await expect(app.view.getByText('Исполнен')).toBeVisible();
      expect((await bank.documents()).map(({ confirmed }) => confirmed)).toEqual([true]);

      await app.go('payment/sbp');
      await payment.field('Номер телефона получателя').getByRole('button').first().click();
      await payment.editor.getByRole('textbox').fill('тихонов');
      await payment.editor.getByRole('button', { name: 'Павел Тихонов' }).click();
      await payment.apply();
      await expect(payment.field('Номер телефона получателя')).toContainText('+7 915 555-05-67');
      await payment.next();
      await payment.fill('Сумма перевода', '100');

      await app.go('home', undefined, 'root');
      await app.view.getByRole('button', { name: 'Карты' }).click();
      await app.view.getByText('*4471').first().click();
      await app.view.getByText('Операции', { exact: true }).first().click();
      for (const name of ['По счету', 'Сохранить', 'PDF'])
        await page.getByRole('button', { name, exact: true }).last().click();
      await expect.poll(() => native.shown.map(({ name }) => name)).toEqual(['statement.pdf']);
      expect(native.shown[0].content.subarray(0, 5).toString()).toBe('%PDF-');
      await app.go('chat', undefined, 'root');
      await page.getByRole('button', { name: 'Открыть файл' }).click();
      await expect.poll(() => native.shown.at(-1)!.name).toBe('Тарифы.pdf');

      const refs = new References(page, app, bank);
      await app.go('references/document', { docId: '5196', action: 'copy' });
      await refs.attach(['билет.pdf']);
      await refs.sign();
      expect(await refs.held()).toMatchObject([{ confirmed: true, files: ['Паспорт.pdf', 'билет.pdf'] }]);

      native.apps = ['yandexmaps', 'maps'];
      await app.go('other/map');
      // With its distance: from then on the rows keep their order.
      await page.locator('page-map app-map-list-item', { hasText: /Приморское.* м\./ }).click();
      await page.locator('ion-modal').getByRole('button', { name: 'Проложить маршрут' }).click();
      if (system === 'ios') {
        const choice = page.getByRole('dialog', { name: 'Выберите приложение' }).getByRole('button');
        await expect(choice).toHaveText(['Яндекс Карты', 'Карты', 'Отмена']);
        await choice.first().click();
      }
      await expect.poll(() => native.opened).toEqual([expect.stringMatching(/55\.763.*37\.636/)]);
      if (system === 'ios') return;
      await native.back();
      await expect(page.locator('ion-modal')).toBeHidden();
      await app.expectPage('other/map');
    });

    test('a copied CVV shows in no preview, and an iPhone forgets it after a minute', async ({ page, app, native }) => {
      await app.signInFirstTime();
      await app.answer('Разрешить устройству принимать PUSH-уведомления?', 'Нет');
      await app.go('product', { id: '1003' });
      await app.view.getByRole('tab', { name: 'Информация' }).click();
      await app.view.getByRole('button', { name: 'Реквизиты карты' }).click();
      await page.getByRole('button', { name: 'Скопировать: CVC/CVV' }).click();
      const lifetime = system === 'ios' ? 60_000 : Infinity;
      await expect.poll(() => native.copied).toEqual({ text: '021', lifetime, isShown: false });
    });

    test('a push opens the app once, and the one that nobody has tapped is kept until he deletes it', async ({
      page,
      app,
      bank,
      native,
    }) => {
      const path = 'rest/personal/notify/xmpp/registration_device';
      const registrations = async () => (await bank.requests(path)).map(({ status }) => status);
      await app.signInFirstTime();
      await bank.fault({ path, status: 502 });
      await app.answer('Разрешить устройству принимать PUSH-уведомления?', 'Да');
      await expect.poll(registrations).toContain(502);

      const tapped = { title: 'Вход', body: 'Вы вошли с нового телефона.', event_id: '7', cloud_id: 'c7' };
      const other = { title: 'Покупка', body: 'Списано 250 рублей.', event_id: '8', cloud_id: 'c8' };
      native.deliver(other);
      native.cutFiles();
      // Android hands over no texts of a push that starts the app.
      const text = system === 'ios' ? tapped.body : 'Получено новое сообщение!';
      // An earlier version of the app kept them there.
      if (system === 'ios') native.preferences.set('pushes', text);
      await native.open({ push: tapped });
      await app.answer(text, 'OK');
      await app.enterPin();
      await app.expectPage('home');
      await expect.poll(registrations, 'the next sign-in registers the phone').toContain(200);
      await expect.poll(() => bank.requests('public/json?service=push_status')).not.toEqual([]);
      await native.endApp();
      await app.enterPin();
      await app.expectPage('home');
      await expect(page.getByRole('alertdialog')).toHaveCount(0);

      await app.go('other/notifications');
      await expect(app.view.getByText(text)).toHaveCount(1);
      // An iPhone's backup holds the plain store.
      if (system === 'ios') expect(await native.unprotected()).not.toContain(text);
      await app.view.getByText(other.body).click();
      await app.view.getByText('Удалить выбранные').click();
      await expect(app.view.getByText(other.body)).toHaveCount(0);
      // The button has gone, and the focus not with it.
      await expect(app.view.getByRole('heading', { name: 'Уведомления' })).toBeFocused();
      native.deliver(other);
      await app.restart();
      await app.enterPin();
      await app.expectPage('home');
      await app.go('other/notifications');
      await expect(app.view.getByText(text)).toBeVisible();
      await expect(app.view.getByText(other.body)).toHaveCount(0);
      // Android's own list doesn't tell by which id the other one is reported.
      expect(await bank.requests('public/json?service=push_status')).toHaveLength(system === 'ios' ? 2 : 1);
    });
  });
}

test.describe('on an iPhone', () => {
  test.use({ system: 'ios' });

  test('the keyboard gives back its room, whichever page it was opened and left on', async ({ page, app, native }) => {
    await app.signInFirstTime();
    await app.answer('Разрешить устройству принимать PUSH-уведомления?', 'Нет');
    const size = page.viewportSize()!;
    const frame = page.locator('ion-app');
    const search = app.view.getByPlaceholder('Поиск');
    const expectWhole = async (mode: string): Promise<void> => {
      await expect.poll(() => native.keyboardMode).toBe(mode);
      expect(page.viewportSize()).toEqual(size);
      await expect(frame).toHaveCSS('height', `${size.height}px`);
    };
    await app.go('operations', undefined, 'root');
    // That of the sign-in has to be gone.
    await expectWhole('ionic');
    await search.click();
    await expect(frame).not.toHaveCSS('height', `${size.height}px`);
    await app.go('payment/terminal/all', { group: 'all', name: 'Услуги' });
    await expectWhole('native');

    await search.click();
    await expect.poll(() => page.viewportSize()).not.toEqual(size);
    await app.go('operations', undefined, 'root');
    await expectWhole('ionic');

    // The phone throws the page away, but not the app.
    await page.reload();
    await expectWhole('native');
  });

  test('who signs in on the phone of another customer is asked whether he wants pushes there', async ({
    page,
    app,
    bank,
  }) => {
    const question = 'Разрешить устройству принимать PUSH-уведомления?';
    const done = async (path: string) => {
      const requests = await bank.requests(`rest/personal/notify/xmpp/${path}`);
      return requests.filter(({ status }) => status === 200).length;
    };
    const signInAnew = async (login: string) => {
      await app.go('other/settings');
      await page.getByText('Сбросить код доступа').click();
      await app.answer('Вы уверены, что хотите сбросить код доступа?', 'Сбросить');
      await app.enterPassword(login);
      await app.choosePin();
      await page.getByRole('button', { name: 'Пропустить' }).click();
    };
    await page.clock.install();
    await app.signInFirstTime();
    await app.answer(question, 'Да');
    await expect.poll(() => done('registration_device')).toBe(1);
    await signInAnew('demo');
    await expect.poll(() => done('registration_device'), 'his own phone is registered again').toBe(2);
    expect(await done('unsubscribe_device')).toBe(1);

    await bank.fault({ path: 'rest/personal/notify/xmpp/unsubscribe_device', status: 502 });
    await signInAnew('second');
    await expect(page.getByRole('alertdialog', { name: 'PUSH-уведомления' })).toBeVisible();
    await page.clock.runFor(301_000);
    await app.enterPin();
    await app.answer(question, 'Нет');
    await app.expectPage('rfcl/notification');
    expect([await done('registration_device'), await done('unsubscribe_device')]).toEqual([2, 1]);
    await signInAnew('demo');
    await app.answer(question, 'Нет');
    await expect.poll(() => done('unsubscribe_device')).toBe(2);
  });
});
