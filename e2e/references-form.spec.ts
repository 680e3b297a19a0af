import type { Page } from '@playwright/test';
import type { DcDocumentRequest } from '../src/app/references/dc.types.ts';
import { finger, tapTwice } from './support/finger.ts';
import { expect, type References, test } from './support/references.ts';

const maker = 'rest/personal/doc_maker';
const check = 'rest/personal/document/confirmation/check/v2';

const prompt = (page: Page) => page.locator('ion-alert', { hasText: 'Подтверждение' });

async function cancelCode(page: Page, refs: References): Promise<void> {
  await refs.create.click();
  await prompt(page).getByRole('button', { name: 'Отмена' }).click();
  await expect(refs.toast('Ошибка создания документа!')).toBeVisible();
  await expect(prompt(page)).toHaveCount(0);
}

test('a certificate is ordered, step by step', { tag: '@shapes' }, async ({ app, bank, page, refs }) => {
  // The bank gives the data for this digest only in the module of the references.
  await bank.settings({ confirmation: 'NOTIFY_GOST' });
  await app.signIn();
  await app.go('payments', undefined, 'root');
  await app.view.getByText('Справки / Заявки').click();
  await app.expectPage('payment/references');
  await refs.list.getByRole('button', { name: 'Добавить' }).click();
  await page.getByRole('button', { name: 'Справки о счетах' }).click();
  // The app repeats a failed request by itself when that only reads.
  await bank.fault({ path: `${maker}/doc_by_template`, status: 502, times: 2 });
  await page.locator('app-ref-group').getByRole('button', { name: 'Справка об остатке на счёте' }).click();
  await expect(refs.create).toBeDisabled();
  await refs.form.getByRole('button', { name: 'Повторить' }).click();

  await refs.create.click();
  await app.answer('Проверьте правильность заполнения полей', 'ОК');

  const next = refs.editor.getByRole('button', { name: 'Далее' });
  await refs.field('Счёт').click();
  await expect(refs.editor).toContainText('1 из 3');
  await refs.step.getByRole('button', { name: 'Накопительный' }).click();
  await next.click();
  await refs.step.getByRole('textbox', { name: 'Для кого справка' }).fill('В посольство');
  await next.click();
  await refs.step.getByRole('textbox', { name: 'Отделение' }).fill('шоссе');
  await expect(refs.step.getByRole('listitem')).toHaveCount(1);
  await refs.step.getByRole('listitem').click();
  await refs.apply();
  await expect(refs.field('Счёт')).toContainText('Накопительный');
  await expect(refs.field('Для кого справка')).toContainText('В посольство');
  await expect(refs.field('Отделение')).toContainText('Приморское');
  await expect(refs.form.getByRole('radio', { name: 'Русский' })).toBeChecked();
  await refs.form.getByRole('button', { name: 'Назад' }).click();
  await app.answer('Заявка ещё не отправлена', 'Остаться');
  await refs.sign();

  const [{ id, ...document }, ...others] = await refs.held();
  expect([document, ...others]).toEqual([
    {
      confirmed: true,
      files: [],
      blocks: [{ account: '1010', addressee: 'В посольство', branch: 'primorskoe', language: 'ru' }],
    },
  ]);
  await expect(refs.list.locator('h2').first()).toHaveText('Сегодня');
  await expect(refs.rows.first()).toContainText(`№ ${id.slice(-6)}`);
});

test('a form follows its switch, and each copy of a block keeps its own values', async ({ app, page, phone, refs }) => {
  await app.signIn();
  await app.go('references/document', { kind: 'family-cards' });
  // On a tablet, too, the pictures beside the chosen one look in.
  await page.setViewportSize({ width: 820, height: 1180 });
  await expect(refs.form.locator('app-mobile-carousel [aria-checked=true] + button')).toBeInViewport();
  await page.setViewportSize({ width: 390, height: 844 });

  await refs.field('Контактный телефон').click();
  await expect(refs.step.getByRole('textbox')).toHaveValue('+7 (');
  await refs.step.getByRole('textbox').pressSequentially('7124481032');
  await refs.apply();
  await refs.choose('Счёт', 'Накопительный');
  await refs.field('Лимит').click();
  await refs.step.getByRole('textbox').fill('400000');
  await refs.editor.getByRole('button', { name: 'Далее' }).click();
  await app.answer('Лимит не может быть больше', 'ОК');
  await expect(refs.editor).toHaveCount(0);

  await refs.field('Лимит').click();
  await refs.step.getByRole('textbox').fill('25000,50');
  const price = await app.hold(`${maker}/doc/recalc`);
  await refs.editor.getByRole('button', { name: 'Далее' }).click();
  await price.answered;
  // The editor stays while the bank is asked.
  await phone.play('back');
  const hand = await finger(page);
  await hand.down();
  await hand.move(100, 0);
  await hand.up();
  await price.release();
  await expect(refs.step).toContainText('Срок действия');
  await phone.play('back');
  await expect(refs.editor).toHaveCount(0);

  await refs.choose('Срочность', 'За час');
  await expect(refs.field('Стоимость')).toContainText('500');
  await refs.flip('Доставить курьером');
  await expect(refs.field('Адрес доставки')).toBeVisible();
  await expect(refs.field('Отделение')).toBeHidden();
  await expect(refs.field('Срочность')).not.toContainText('За час');
  await refs.choose('Срочность', 'Завтра');
  await expect(refs.field('Стоимость')).toContainText('800');
  await refs.type('Адрес доставки', 'Лесная, 5');
  await refs.turn('Когда привезти');

  const more = refs.form.getByRole('button', { name: 'Добавить еще' });
  await more.click();
  await more.click();
  await expect(more).toHaveCount(0);
  for (const [place, name] of ['Анна', 'Борис', 'Вера'].entries()) await refs.type('ФИО', name, refs.block(2 + place));
  await refs.type('Серия и номер', '7012118203', refs.block(4));
  await refs.attach(['Борис.pdf'], refs.block(3));
  await refs.attach(['Вера.pdf'], refs.block(4));
  await refs.form.getByRole('button', { name: 'Убрать блок 2' }).click();
  await expect(refs.field('ФИО')).toHaveText([/Константинопольская/, /Анна/, /Вера/]);
  await expect(refs.block(3)).toContainText(/7012 118203.*Вера\.pdf.*Убрать блок 2.*Добавить еще/s);

  await refs.flip('Согласен с тарифами');
  const design = await refs.block(1).getByRole('radio', { checked: true }).first().locator('img').getAttribute('src');
  const upload = page.waitForRequest(/\/attach\/\d+\/holder\/1\/scans$/);
  await refs.sign();
  await upload;
  expect(await refs.held()).toEqual([
    {
      id: expect.anything(),
      confirmed: true,
      files: ['Вера.pdf'],
      blocks: [
        { fio: 'Константинопольская Александра Ростиславовна', phone: '+7 (712) 448-1032' },
        { design: /card-(\w+)/.exec(design!)![1], account: '1010', limit: '25000.50', term: '3', reports: 'month' },
        { fio: 'Анна' },
        { fio: 'Вера', born: null, passport: '7012118203', scans: [] },
        {
          courier: 'true',
          address: 'Лесная, 5',
          visit: expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/),
          speed: 'tomorrow',
          price: '800',
          agreed: 'true',
        },
      ],
    },
  ]);
});

test('a tap right after a switch waits for the fields that it brings', async ({ app, bank, refs }) => {
  await app.signIn();
  await app.go('references/document', { docId: '5198', action: 'copy' });
  await expect(refs.field('Отделение')).toContainText('Южное');
  await refs.form.evaluate((form) => {
    form.querySelector<HTMLElement>('ion-toggle')!.click();
    form.querySelector<HTMLElement>('footer :is(button, ion-button)')!.click();
  });
  await app.answer('Проверьте правильность заполнения полей', 'ОК');
  await expect(refs.field('Адрес доставки')).toBeInViewport();
  expect((await bank.requests(maker)).filter(({ path }) => path === maker)).toEqual([]);
});

test('nothing is ordered until the page has shown the price of the entries', async ({ app, bank, page, refs }) => {
  const copy = { docId: '5198', action: 'copy' } as const;
  const price = refs.field('Стоимость');
  await app.signIn();
  // A copy brings the price of then.
  await page.route('**/doc/5198/last_version', async (route) => {
    const response = await route.fetch();
    const body = (await response.text()).replace(/("name":"price"[^}]*"value":)"0"/, '$1"300"');
    await route.fulfill({ response, body });
  });
  await bank.fault({ path: `${maker}/doc/recalc`, status: 502 });
  await app.go('references/document', copy);
  await expect(price).toContainText('300');
  await refs.create.click();
  await expect(price).not.toContainText('300');
  await app.go('payments', undefined, 'root');
  await expect(refs.form).toHaveCount(0);
  await app.go('references/document', copy);
  await expect(price).not.toContainText('300');

  // The price may depend on the number of blocks, too.
  const recalculation = page.waitForRequest(
    (request) =>
      request.url().endsWith('/doc/recalc') &&
      (request.postDataJSON() as DcDocumentRequest).fieldGroups.some(({ index }) => index === 1),
  );
  await refs.form.getByRole('button', { name: 'Добавить еще' }).click();
  await recalculation;
  await refs.form.getByRole('button', { name: 'Убрать блок 2' }).click();
  await refs.type('Контактный телефон', '9161234567');

  await bank.fault({ path: `${maker}/doc/recalc`, status: 502, times: 2 });
  await refs.choose('Срочность', 'За час');
  await refs.create.click();
  await app.answer('Ошибка сервера', 'ОК');
  await refs.field('Контактный телефон').scrollIntoViewIfNeeded();
  await refs.create.click();
  await expect(price).toContainText('500');
  await expect(price).toBeInViewport();
  expect(await refs.held()).toEqual([]);
  await refs.sign();
  expect((await refs.held()).map(({ blocks }) => blocks.at(-1)!['price'])).toEqual(['500']);
});

test('if the bank refuses to recalculate, only a price that may differ holds an order back', async ({
  app,
  bank,
  page,
  refs,
}) => {
  await bank.fault({ path: `${maker}/doc/recalc`, times: 99, body: { errorCode: '1', errorText: 'Расчёт закрыт' } });
  await app.signIn();
  await app.go('references/document', { docId: '5198', action: 'copy' });
  await refs.choose('Срочность', 'За час');
  await refs.create.click();
  await app.answer('Расчёт закрыт', 'Отмена');
  await expect(page.locator('ion-alert')).toHaveCount(0);
  expect(await refs.held()).toEqual([]);
  await refs.create.click();
  await app.answer('могут отличаться', 'Создать');
  await app.confirm();
  await refs.expectCreated();
  // Until he has had time to read this, the customer would be asked about the order before the next one.
  await expect(refs.toast('Документ создан!')).toHaveCount(0);

  await app.go('references/document', { docId: '5200', action: 'copy' });
  await refs.type('Для кого справка', 'В посольство');
  await refs.sign();
  expect(await refs.held()).toMatchObject([{ confirmed: true }, { confirmed: true }]);
});

test('the bank holds exactly the scans that the page shows', async ({ app, bank, page, refs }) => {
  const remove = (name: string) => tapTwice(refs.form.getByRole('button', { name: new RegExp(` ${name}$`) }));
  const uploads = async () => (await bank.requests(`${maker}/attach`)).length;
  await app.signIn();
  await app.go('references/document', { docId: '5196', action: 'copy' });
  await refs.attach(['билет.pdf', 'бронь.pdf', 'пусто.pdf', 'пусто.png']);
  await remove('бронь.pdf');
  await refs.attach(['бронь.pdf']);
  await refs.create.click();
  await app.answer('пусто.pdf: Файл пуст', 'ОК');
  await app.answer('пусто.png: Файл пуст', 'ОК');

  // A changed form replaces the document with all its files.
  for (const name of ['пусто.pdf', 'пусто.png', 'Паспорт.pdf']) await remove(name);
  await bank.fault({ path: `${maker}/attach`, body: { errorText: 'Хранилище занято' } });
  await refs.create.click();
  await app.answer('Хранилище занято', 'ОК');
  await expect(prompt(page)).toHaveCount(0);
  expect(await uploads()).toBe(6);

  await refs.sign();
  expect(await uploads()).toBe(7);
  expect(await refs.held()).toMatchObject([{ confirmed: true, files: ['билет.pdf', 'бронь.pdf'] }]);
});

test('a scan whose answer was lost reaches the bank once, beside the stored one', async ({ app, bank, refs }) => {
  await app.signIn();
  await app.go('references/document', { docId: '5196', action: 'copy' });
  await refs.attach(['билет.pdf']);
  await bank.fault({ path: `${maker}/attach`, drop: 'after' });
  await refs.create.click();
  await app.answer('билет.pdf: Ошибка сервера', 'ОК');
  await refs.sign();
  expect(await refs.held()).toMatchObject([{ confirmed: true, files: ['Паспорт.pdf', 'билет.pdf'] }]);
});

test.describe('trouble on the way', () => {
  test.beforeEach(async ({ app, refs }) => {
    await app.signIn();
    await app.go('references/document', { docId: '5200', action: 'copy' });
    await expect(refs.create).toBeEnabled();
  });

  test('two quick taps and a wrong code', async ({ bank, page, refs }) => {
    await refs.create.dblclick();
    const code = prompt(page).getByRole('textbox');
    await expect(code).toHaveValue(/^\d{6}$/);
    await code.fill('0');
    await prompt(page).getByRole('button', { name: 'OK' }).click();
    const again = prompt(page).filter({ hasText: 'Осталось 2 попытки' });
    await again.getByRole('textbox').fill(await bank.code());
    await again.getByRole('button', { name: 'OK' }).click();
    await refs.expectCreated();
    expect(await refs.held()).toMatchObject([{ confirmed: true }]);
  });

  test('lost answers, to the creation and to the code', async ({ app, bank, page, refs }) => {
    await bank.fault({ method: 'POST', path: maker, drop: 'after' });
    await refs.create.click();
    await app.answer('Ошибка сервера', 'ОК');

    await bank.fault({ path: check, drop: 'before' });
    await refs.create.click();
    await app.confirm();
    await app.answer('Возможно, операция уже выполняется', 'ОК');
    await refs.create.click();
    await prompt(page).getByRole('button', { name: 'Отмена' }).click();

    await refs.create.click();
    await expect(prompt(page)).toBeVisible();
    await expect(refs.toast('Ошибка создания документа!'), 'the first code may still count').toHaveCount(0);
    await bank.fault({ path: check, drop: 'after' });
    await bank.fault({ path: 'rest/personal/document/byid', drop: 'before', times: 9 });
    await app.confirm();
    await app.answer('Возможно, операция уже выполняется', 'ОК');
    await bank.mend();
    await refs.create.click();
    await refs.expectCreated();
    // The first document, whose id never reached the app, stays a draft.
    expect(await refs.held()).toMatchObject([{ confirmed: false }, { confirmed: true }]);
  });

  for (const [what, state] of [
    ['a copy', undefined],
    ['a new certificate', { kind: 'balance' }],
  ] as const) {
    test(`"Отмена", a changed field and another tap leave one document: ${what}`, async ({ app, page, refs }) => {
      if (state) {
        await app.go('references/document', state, 'root');
        await expect(refs.form).toHaveCount(1);
        await refs.choose('Счёт', 'Накопительный');
        await refs.type('Для кого справка', 'Сначала так');
      }
      await cancelCode(page, refs);
      await refs.type('Для кого справка', 'В налоговую');
      await refs.sign();
      expect(await refs.held()).toMatchObject([{ confirmed: true, blocks: [{ addressee: 'В налоговую' }] }]);
    });
  }

  test('refusals are told by the words of the bank, if it has any, and never as a success', async ({
    app,
    bank,
    page,
    refs,
  }) => {
    await bank.fault({ method: 'POST', path: maker, body: { warningText: 'Справки временно не выдаются' } });
    await refs.create.click();
    await app.answer('Справки временно не выдаются', 'ОК');

    await bank.fault({ path: 'rest/personal/document/confirmation/request', body: { errorCode: '1' }, times: 2 });
    await refs.create.click();
    await expect(refs.toast('Ошибка создания документа!')).toBeVisible();
    await bank.mend();

    await bank.fault({ path: check, body: { success: 'false', leftAttempts: '2', message: '3032: Счёт арестован' } });
    await refs.create.click();
    await app.confirm();
    await expect(page.getByRole('alertdialog')).toContainText('Счёт арестован');
    await expect(page.locator('ion-toast')).toHaveCount(0);
    await app.answer('Счёт арестован', 'Закрыть');
    await app.expectPage('home');
    await expect(page.locator('ion-toast')).toHaveCount(0);
    expect(await refs.held()).toMatchObject([{ confirmed: false }]);
  });

  test('after the last wrong code the customer reads only that he is blocked', async ({ app, bank, page, refs }) => {
    await bank.settings({ attempts: 1 });
    await refs.create.click();
    const code = prompt(page).getByRole('textbox');
    await expect(code).toHaveValue(/^\d{6}$/);
    await code.fill('0');
    await prompt(page).getByRole('button', { name: 'OK' }).click();
    await expect(page.getByRole('alertdialog').filter({ hasText: 'Вы заблокированы' })).toBeVisible();
    expect(await refs.held()).toMatchObject([{ confirmed: false }]);
    await expect(page.locator('ion-toast')).toHaveCount(0);
    await app.answer('Вы заблокированы', 'ОК');
    await app.expectPage('login');
  });
});

test('the lock falls over the step editor', async ({ app, bank, page, refs }) => {
  await page.clock.install();
  await app.signIn();
  await app.go('references/document', { kind: 'balance' });
  await refs.field('Для кого справка').click();
  await refs.step.getByRole('textbox').fill('Никому не видно');
  await page.clock.runFor(301_000);
  await app.expectPage('pin');
  await expect(page.locator('ion-modal, ion-alert, ion-loading, app-ref-document')).toHaveCount(0);
  expect(await bank.requests(`${maker}/doc/recalc`)).toEqual([]);

  await app.enterPin();
  await app.expectPage('home');
  await app.go('references/document', { kind: 'balance' });
  await expect(refs.field('Для кого справка')).not.toContainText('Никому не видно');
  await refs.choose('Счёт', 'Накопительный');
  await refs.type('Для кого справка', 'В посольство');
  await refs.sign();
  expect(await refs.held()).toMatchObject([{ confirmed: true }]);
});
