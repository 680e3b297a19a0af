import { rm, writeFile } from 'node:fs/promises';
import type { Locator } from '@playwright/test';
import { finger, slideOpen } from './support/finger.ts';
import { expect, test } from './support/test.ts';

test('the nearest office: by the map, by its list, and on the way there', async ({ app, page, phone }) => {
  await app.signIn();
  await page.getByRole('button', { name: 'Ещё' }).click();
  await page.locator('page-other').getByRole('button', { name: 'Отделения' }).click();
  const map = page.locator('page-map');
  await expect(map.locator('app-map-list-item').first()).toHaveText(/«Лесная».*62\.57 м\./);

  // A new position comes while the finger pulls the sheet up.
  const hand = await finger(page);
  await hand.down(map.locator('app-map-list-item').first());
  await hand.move(0, -40);
  await phone.play('move', { latitude: 55.75711, longitude: 37.63101 });
  await expect(map.locator('app-map-list-item').first()).not.toContainText('62.57 м.');
  await hand.move(0, -120);
  await hand.up();
  const top = async (part: string) => Math.round((await map.locator(part).boundingBox())!.y);
  await expect.poll(() => top('app-map-list')).toBe(await top('app-map-container'));

  await map.getByRole('searchbox').fill('берёзы');
  await expect(map.locator('app-map-list-item')).toHaveCount(1);
  await map.getByRole('searchbox').fill('');
  await map.getByRole('button', { name: 'Фильтр' }).click();
  const safes = page.locator('ion-modal').getByText('Индивидуальные банковские сейфы');
  // A finger on the services scrolls them, and leaves the window where it is.
  await hand.down(safes);
  await hand.move(0, 200);
  await hand.up();
  await safes.click();
  await page.locator('ion-modal').getByRole('button', { name: 'Применить' }).click();
  await expect(map.locator('app-map-list-item')).toHaveCount(3);

  await map.locator('app-map-list-item', { hasText: 'Приморское' }).click();
  await page.locator('ion-modal').getByRole('button', { name: 'Проложить маршрут' }).click();
  await expect.poll(() => phone.opened()).toEqual([expect.stringContaining('55.763,37.636')]);
});

test('of two machines with the same name, the balloon tells how far it is to its own, and leads there', async ({
  app,
  bank,
  page,
  phone,
}) => {
  const machine = { typecode: '02', typeCaption: 'Банкоматы', objname: 'Банкомат' };
  const [north, south] = [
    { ...machine, addr: 'Лесная, 20', latitude: 55.759, longitude: 37.631 },
    { ...machine, addr: 'Мира, 15', latitude: 55.757, longitude: 37.631 },
  ];
  await bank.fault({ path: 'public/json?service=atms', times: 9, body: [north, south] });
  await app.signIn();
  await phone.play('move', north);
  await app.go('other/map', { position: 'bottom' });
  const map = page.locator('page-map');
  const rows = map.locator('app-map-list-item');
  await expect(rows).toHaveText([/Лесная/, /Мира.* м\./]);
  await expect(map.locator('[data-place=place]')).toHaveCount(2);
  await phone.play('move', south);
  await expect(rows).toHaveText([/Мира/, /Лесная.*222\.\d+ м\./]);
  await map.locator('[data-place=place]').first().click();
  const balloon = map.locator('.map-balloon');
  await expect(balloon).toHaveText(/Лесная.*222\.\d+ м\./);
  await balloon.getByRole('button').click();
  await expect.poll(() => phone.opened()).toEqual([expect.stringContaining('55.759')]);
});

test('what a search on the map has found scrolls under the finger', async ({ app, bank, page }) => {
  const office = { typecode: '1', typeCaption: 'Отделения', addr: 'Лесная, 5', latitude: 55.7, longitude: 37.6 };
  const body = Array.from({ length: 30 }, (_, place) => ({ ...office, objname: `Отделение ${place + 1}` }));
  await bank.fault({ path: 'public/json?service=atms', times: 9, body });
  await app.signIn();
  await app.go('other/map', { type: 'Отделения' });
  await page.locator('page-map').getByRole('searchbox').fill('лесная');
  const rows = page.locator('app-map-list-item');
  const hand = await finger(page);
  for (const push of [1, 2]) {
    await hand.down(rows.nth(5 + push));
    await hand.move(0, -250);
    await hand.up();
  }
  await expect(rows.first()).not.toBeInViewport();
  await page.locator('page-map').getByRole('searchbox').fill('лесная, 5');
  await expect(rows.first()).toBeInViewport();
});

test('without the map and without a position the list still tells where the bank is', async ({
  app,
  bank,
  page,
  phone,
}) => {
  await bank.fault({ path: '/widget/map.js', status: 502 });
  await app.signIn();
  await phone.play('move');
  await app.go('other/map', { type: 'Банкоматы' });
  const map = page.locator('page-map');
  await expect(map.locator('app-map-list-item').first()).toContainText('Банкомат');
  await map.getByRole('button', { name: 'Повторить' }).click();
  await expect(map.locator('[data-place=place]').first()).toBeVisible();
  await expect(map.getByRole('button', { name: 'Моё положение' })).toBeEnabled();
});

test('rates, contacts, news and offices: each fails once, and comes when asked again', async ({
  app,
  bank,
  page,
  phone,
}) => {
  await app.signIn();
  for (const path of [
    'rest/public/currency_rate',
    'public/json?service=contacts',
    'rest/public/atom',
    'public/json?service=atms',
  ]) {
    await bank.fault({ path, times: 9, status: 502 });
  }
  await page.getByRole('button', { name: 'Ещё' }).click();
  const home = page.locator('page-other');
  const again = (block: string) => home.locator(block).getByRole('button', { name: 'Повторить' });
  const blocks = ['app-exchange-rates-block', 'app-news-block'];
  for (const block of blocks) await expect(again(block)).toBeVisible();
  await home.getByRole('button', { name: 'Контакты' }).click();
  await app.answer('Ошибка сервера', 'ОК');
  await bank.mend();
  for (const block of blocks) {
    await again(block).click();
    await expect(again(block)).toBeHidden();
    // Keys go on from here, and not from the top of the page.
    await expect(home.locator(block).getByRole('button').first()).toBeFocused();
  }

  await home.getByRole('button', { name: 'На карте' }).click();
  await expect(page.locator('app-map-list-item').first()).toContainText('Отделение');
  await page.goBack();

  // The arrow lies over the block's button, and lets the tap through.
  const fastPayments = home.getByRole('button', { name: 'Настройки системы' });
  const { width, height } = (await fastPayments.boundingBox())!;
  await fastPayments.tap({ position: { x: width - 24, y: height / 2 } });
  await app.expectPage('other/sbp-setup');
  await page.goBack();

  await app.expectPage('other');
  await app.view.getByRole('button', { name: 'Контакты' }).click();
  await page.locator('contacts-page').getByText('Горячая линия').click();
  await page.getByRole('link', { name: 'Номер телефона' }).click();
  expect(await phone.opened()).toEqual(['tel:8 800 0001414']);
  await page.goBack();
  await page.goBack();

  await home.getByRole('button', { name: /Ставки по вкладам/ }).click();
  await page.locator('page-news-list').getByText('Ставки по вкладам').click();
  await page.getByRole('link', { name: 'на сайте банка' }).click();
  const [site] = (await phone.opened()).slice(-1);
  expect(await (await page.request.get(site)).text()).toContain('>Ставки по вкладам</h1>');
  await page.goBack();
  await page.goBack();

  await home.getByRole('button', { name: 'Курсы валют' }).click();
  const rates = page.locator('exchange-rates-page');
  await rates.getByRole('button', { name: /^Продажа, .+: 21,40$/ }).click();
  await app.expectPage('currency-exchange');
});

test('when pulling down the news fails, an alert tells that they are old; without any there is only "Повторить"', async ({
  app,
  bank,
}) => {
  const path = 'rest/public/atom';
  const pullDown = () => app.view.locator('ion-refresher').dispatchEvent('ionRefresh');
  const news = app.view.getByText('Ставки по вкладам');
  await app.signIn();
  await app.go('other/news-list');
  await expect(news).toBeVisible();
  await bank.fault({ path, status: 502, times: 9 });
  await pullDown();
  await app.answer('Ошибка сервера', 'ОК');
  await expect(news).toBeVisible();

  await bank.mend();
  await bank.fault({ path, body: '<feed></feed>' });
  await pullDown();
  await expect(news).toBeHidden();
  await bank.fault({ path, status: 502, times: 9 });
  await pullDown();
  const again = app.view.getByRole('button', { name: 'Повторить' });
  await expect(again).toBeVisible();
  await bank.mend();
  // An alert would lie over it.
  await again.click();
  await expect(news).toBeVisible();
});

test('nothing of "Ещё" moves while a slow bank answers', async ({ app, bank, page }) => {
  const home = page.locator('page-other');
  const tab = (name: string) => page.locator('app-tab-bar:visible').getByRole('button', { name }).tap();
  const places = () =>
    home
      .locator('app-short-content-block:visible')
      .evaluateAll((cards) => cards.map((card) => card.getBoundingClientRect().y));
  const waits = home.locator('app-loader:visible');
  const slowDown = async () => {
    for (const path of ['rest/', 'public/', '/cms/']) await bank.fault({ path, delay: 3000, times: 99 });
  };
  await app.signIn();
  await tab('Ещё');
  await expect(home.getByText('USD')).toBeVisible();
  await expect(waits).toHaveCount(0);
  const before = await places();

  // He comes back, and sees at once what he saw last.
  await tab('Главная');
  await app.expectPage('home');
  await slowDown();
  await tab('Ещё');
  await expect(home.getByText('USD')).toBeVisible();
  expect(await places()).toEqual(before);
  await page.waitForLoadState('networkidle');
  expect(await places()).toEqual(before);

  // After a restart everything loads anew, in its place.
  await bank.mend();
  await app.restart();
  await app.enterPin();
  await app.expectPage('home');
  await slowDown();
  await tab('Ещё');
  await expect(waits.first()).toBeVisible();
  expect(await places()).toEqual(before);
  await expect(waits).toHaveCount(0);
  expect(await places()).toEqual(before);
});

test('a letter answers one of the bank, with its files; the lost answer to its code sends no second one', async ({
  app,
  bank,
  page,
}) => {
  await app.signIn();
  await app.go('other/correspondence-list');
  await page.getByRole('button', { name: /^Не прочитано.*Изменение тарифов по картам/ }).click();
  // The app asks twice for what it only reads.
  await bank.fault({ path: 'rest/personal/attachment', status: 502, times: 2 });
  // On its paper clip.
  await page.locator('app-attachment-row').click({ position: { x: 28, y: 28 } });
  await app.answer('Ошибка сервера', 'ОК');
  await page.locator('page-correspondence-view').getByRole('button', { name: 'Ответить' }).click();
  const form = page.locator('page-correspondence-create');
  await expect(form.getByRole('textbox', { name: 'Тема письма' })).toHaveValue('На: Изменение тарифов по картам');
  await app.go('other/correspondence-list', undefined, 'root');
  const row = app.view.locator('ion-item-sliding', { hasText: 'Изменение тарифов по картам' });
  await slideOpen(row);
  await row.getByRole('button', { name: 'Ответить' }).tap();
  await expect(form.getByRole('textbox', { name: 'Тема письма' })).toHaveValue('На: Изменение тарифов по картам');
  await form.getByRole('textbox', { name: 'Текст письма' }).fill('Спасибо!');
  await page.goBack();
  await app.answer('Письмо ещё не отправлено', 'Остаться');

  const attach = async (size: number, name: string) => {
    // From the disk: megabytes that are handed to the page take a minute.
    const file = test.info().outputPath(name);
    await writeFile(file, Buffer.alloc(size));
    const chooser = page.waitForEvent('filechooser');
    await form.locator('app-header').getByRole('button').last().click();
    await (await chooser).setFiles(file);
  };
  await attach(1000, 'скан.png');
  await attach(1000, 'черновик.png');
  await form.getByRole('button', { name: 'Удалить черновик.png' }).click();
  await expect(form.getByRole('heading', { name: 'Новое письмо' })).toBeFocused();
  // Phones take back what another app has lent.
  await rm(test.info().outputPath('скан.png'));
  await attach(40 * 2 ** 20, 'фильм.png');
  await app.answer('Превышен максимальный размер вложения', 'Ок');

  await form.getByRole('button', { name: 'Отправить' }).click();
  await page.locator('ion-alert').getByRole('button', { name: 'Отмена' }).click();
  await app.answer('Ошибка сервера', 'Ок');
  await bank.fault({ path: 'rest/personal/document/confirmation/check/v2', drop: 'after' });
  await form.getByRole('button', { name: 'Отправить' }).click();
  await app.confirm();
  await app.expectPage('other/correspondence-list');
  await expect(page.getByRole('tab', { name: 'Исходящие' })).toHaveAttribute('aria-selected', 'true');
  await expect(page.locator('app-correspondence-list').getByText('На: Изменение тарифов по картам')).toHaveCount(1);
  expect(await bank.documents('mail2bank')).toMatchObject([{ confirmed: true, files: ['скан.png'] }]);
});

test.describe('with motion', () => {
  test.use({ motion: true });

  test('the messages of the chat leave together with their page', async ({ app, page, phone }) => {
    await app.signIn();
    await app.go('chat', undefined, 'root');
    await expect(page.locator('#iqchannels-widget-container').getByRole('textbox')).toBeVisible();
    const places = page.evaluate(async () => {
      const messages = document.getElementById('iqchannels-widget-container')!;
      const left = (name: string) => new Promise((resolve) => document.addEventListener(name, resolve, true));
      const gone = left('ionViewDidLeave');
      const seen: number[] = [];
      await left('ionViewWillLeave');
      const look = setInterval(() => seen.push(messages.getBoundingClientRect().x), 20);
      await gone;
      clearInterval(look);
      return { moved: seen.some((x) => x !== 0), last: messages.getBoundingClientRect().width };
    });
    await phone.play('back');
    expect(await places).toEqual({ moved: true, last: 0 });
  });
});

test.describe('on a newer Android', () => {
  test.use({ userAgent: 'Mozilla/5.0 (Linux; Android 16; Phone; wv) Chrome/140.0.0.0 Mobile' });

  test('what lies beside the pages keeps clear of the phone’s own bar, and the chat of the tabs', async ({
    app,
    page,
    phone,
  }) => {
    const end = (one: Locator): Promise<number> => one.evaluate((element) => element.getBoundingClientRect().bottom);
    const free = page.viewportSize()!.height - 48;
    await phone.layBars(24, 48);
    await app.signIn();
    await app.go('chat', undefined, 'root');
    const chat = page.locator('#iqchannels-widget-container.show');
    await expect(chat).toBeVisible();
    const raised = await app.view.getByRole('button', { name: 'Оплата' }).locator('.face').boundingBox();
    expect(await end(chat)).toBeLessThanOrEqual(raised!.y);
    // In the lower half of a split screen there is no upper bar.
    await phone.layBars(0, 48);
    await expect.poll(() => end(app.view.getByRole('button', { name: 'История' }))).toBeLessThanOrEqual(free);
    await phone.layBars(24, 48);

    await app.go('operations', undefined, 'root');
    await app.view.getByRole('button', { name: 'За 3 месяца' }).click();
    expect(await end(page.getByRole('button', { name: 'Выбрать период' }))).toBeLessThanOrEqual(free);
    await page.keyboard.press('Escape');
    await app.go('other/guide');
    expect(await end(page.getByRole('button', { name: 'Далее' }))).toBeLessThanOrEqual(free);
  });
});

test('the chat takes a prepared text, gives way to a page over it, and is gone when the lock falls', async ({
  app,
  bank,
  page,
}) => {
  await app.signIn();
  await app.go('chat', { refText: 'Прошу подготовить мне справку: ' }, 'root');
  const chat = page.locator('#iqchannels-widget-container');
  await expect(chat.getByRole('textbox')).toHaveValue('Прошу подготовить мне справку: ');
  await bank.fault({ path: '/widget/get', status: 502 });
  await chat.getByRole('button', { name: 'Открыть файл' }).click();
  await app.answer('Ошибка сервера', 'ОК');
  const file = Promise.withResolvers<void>();
  await page.route(/widget\/get/, (route) => file.promise.then(() => route.continue()));
  const download = page.waitForEvent('download');
  await chat.getByRole('button', { name: 'Открыть файл' }).click();
  await chat.getByRole('textbox').fill('Спасибо');
  await chat.getByRole('button', { name: 'Отправить' }).click();
  await expect(chat.getByText('Спасибо', { exact: true })).toBeVisible();
  file.resolve();
  // Its address is ".../widget/get/Тарифы.pdf?v=1".
  expect((await download).suggestedFilename()).toBe('Тарифы.pdf');
  await page.getByRole('radio', { name: '4' }).click();
  await page.locator('ion-modal').getByRole('button', { name: 'Отправить' }).click();
  await expect(chat.getByText('Ваша оценка: 4 из 5')).toBeVisible();
  await chat.getByText('Остались ли у вас вопросы?').click({ button: 'right' });
  await page.getByRole('button', { name: 'Ответить' }).click();
  await expect(chat.getByRole('textbox')).toHaveValue(/^> Остались ли у вас вопросы\?/);
  await chat.getByRole('textbox').fill('Нет');

  await app.go('other/news-list');
  await expect(chat).toBeHidden();
  await page.goBack();
  await expect(chat.getByRole('textbox')).toHaveValue('Нет');

  await page.clock.install();
  await page.clock.runFor(301_000);
  await app.expectPage('pin');
  await expect(chat).toBeHidden();
});
