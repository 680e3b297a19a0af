import type { DcComponentType, DcDictionaryItem, DcField, DcFieldGroup } from '../../src/app/references/dc.types.ts';
import type { Customer } from '../core/customer.ts';
import { day } from '../core/days.ts';

/** What is entered into a field of a block that stands only once. */
export type Entry = (group: string, field: string) => unknown;

export interface Template {
  readonly kind: string;
  readonly title: string;
  /** The blocks as they follow from what is entered: the same entries give the same form. */
  readonly form: (customer: Customer, entry: Entry) => DcFieldGroup[];
  /** Whether it says what was on the account that day. */
  readonly tellsBalance?: (entry: Entry) => boolean;
  /** What speaks against these entries. */
  readonly problem?: (entry: Entry) => string | undefined;
  /** What documents of before were filled with, by blocks and fields. */
  readonly sample: Readonly<Record<string, Readonly<Record<string, string>>>>;
}

const field = (name: string, caption: string, more: Partial<DcField> = {}): DcField => ({
  name,
  caption,
  type: 'STRING',
  visible: true,
  mandatory: false,
  readonly: false,
  ...more,
});

const block = (name: string, caption: string, fields: DcField[], maxCount = 1): DcFieldGroup => ({
  name,
  caption,
  visible: true,
  maxCount,
  fields: fields.map((one, place) => ({ ...one, order: place + 1 })),
});

const words = (captions: Record<string, string>): DcDictionaryItem[] =>
  Object.entries(captions).map(([code, caption]) => ({ code, caption }));

const choice = (componentType: DcComponentType, dicItems: DcDictionaryItem[]): Partial<DcField> => ({
  type: 'CUSTOM_DIC_COMBOBOX',
  componentType,
  dicItems,
  mandatory: true,
});

/** Makes a field visible and mandatory only when it is `wanted`. */
const onlyIf = (wanted: boolean): Partial<DcField> => ({ visible: wanted, mandatory: wanted });

/** As they stand on the map. */
export const branches: readonly DcDictionaryItem[] = [
  { code: 'lesnaya', caption: 'Отделение «Лесная»', description: 'Лесная улица, 20' },
  { code: 'primorskoe', caption: 'Отделение «Приморское»', description: 'Приморское шоссе, 41, корпус 2' },
  { code: 'yuzhnoe', caption: 'Отделение «Южное»', description: 'Южная улица, 50' },
];

const branch = (more: Partial<DcField>): DcField =>
  field('branch', 'Отделение', { type: 'VELTRANE_DIC', componentType: 'CONTEXT', ...more });

const account = ({ products }: Customer): DcField =>
  field('account', 'Счёт', {
    type: 'VELTRANE_DIC',
    componentType: 'COMBOBOX',
    mandatory: true,
    dicItems: products
      .filter(({ productType }) => productType === 'account')
      .map(({ id, info, number }) => ({ code: id, caption: info, description: `*${number.slice(-4)}` })),
  });

const language = field('language', 'Язык справки', choice('TABBAR', words({ ru: 'Русский', en: 'Английский' })));

const phone = (more: Partial<DcField>): DcField =>
  field('phone', 'Контактный телефон', { properties: { mask: '+7 (###) ###-####', definitions: '#:[0-9]' }, ...more });

const scans = (caption: string, mandatory = false): DcField =>
  field('scans', caption, {
    type: 'ATTACH',
    mandatory,
    properties: { fileAvailableExpansion: ['pdf', 'jpg', 'png'], fileMaxSize: '5120' },
  });

const balance: Template = {
  kind: 'balance',
  title: 'Справка об остатке на счёте',
  form: (customer) => [
    block('about', 'Сведения о справке', [
      account(customer),
      field('addressee', 'Для кого справка', { mandatory: true, tooltip: 'Например, «По месту требования»' }),
      branch({}),
      language,
    ]),
  ],
  tellsBalance: () => true,
  sample: { about: { account: '1010', addressee: 'По месту требования', branch: 'lesnaya', language: 'ru' } },
};

const visa: Template = {
  kind: 'visa',
  title: 'Справка для визы',
  form: (customer) => [
    block('about', 'Сведения о справке', [
      account(customer),
      language,
      phone({ mandatory: true, value: customer.person.phone }),
      field('withBalance', 'Указать остаток на дату выдачи', { type: 'LOGICAL' }),
      scans('Подтверждающие документы', true),
    ]),
    block('trip', 'Поездка', [
      field('country', 'Страна назначения', choice('COMBOBOX', words({ CN: 'Китай', IT: 'Италия', JP: 'Япония' }))),
    ]),
  ],
  tellsBalance: (entry) => entry('about', 'withBalance') === 'true',
  sample: { about: { account: '1010', language: 'en', withBalance: 'true' }, trip: { country: 'JP' } },
};

const designs = ['green', 'blue', 'violet', 'teal'].map((code) => ({
  code,
  imageUrl: `/rest/public/pictures/card-${code}.svg`,
}));

/** Every kind of field, and all that a form can do. */
const familyCards: Template = {
  kind: 'family-cards',
  title: 'Заявление на карты для близких',
  form: (customer, entry) => {
    const { surname, firstname, patronymic } = customer.person;
    const byCourier = entry('delivery', 'courier') === 'true';
    const speeds = words({ usual: 'За пять дней', ...(byCourier ? { tomorrow: 'Завтра' } : { hour: 'За час' }) });
    const price = (byCourier ? 300 : 0) + (entry('delivery', 'speed') === speeds[1].code ? 500 : 0);
    return [
      block('client', 'Заявитель', [
        field('note', '', {
          type: 'ADDITIONAL_TEXT',
          properties: { htmlText: 'Карты выпускаются <b>к вашему счёту</b>: не больше трёх по одному заявлению.' },
        }),
        field('fio', 'ФИО', { value: `${surname} ${firstname} ${patronymic}`, mandatory: true, readonly: true }),
        phone({}),
        field('manager', 'Менеджер банка', { mandatory: true, visible: false }),
      ]),
      block('card', 'Карты', [
        field('design', 'Оформление', choice('CAROUSEL', designs)),
        account(customer),
        field('limit', 'Лимит в месяц, ₽', { type: 'NUMBER', interactive: true, tooltip: 'Не больше 300 000 ₽' }),
        field('term', 'Срок действия', { ...choice('RADIO', words({ 3: '3 года', 5: '5 лет' })), value: '3' }),
        field('reports', 'Выписка', choice('TABBAR', words({ month: 'Раз в месяц', never: 'Не нужна' }))),
      ]),
      block(
        'holder',
        'Держатель карты',
        [
          field('fio', 'ФИО', { mandatory: true }),
          field('born', 'Дата рождения', { type: 'DATE' }),
          field('passport', 'Серия и номер паспорта', {
            properties: { mask: '#### ######', definitions: '#:(?:[0-9])', regexp: '^\\d{10}$' },
          }),
          scans('Скан паспорта'),
        ],
        3,
      ),
      block('delivery', 'Получение', [
        field('courier', 'Доставить курьером', { type: 'LOGICAL', interactive: true }),
        branch(onlyIf(!byCourier)),
        field('address', 'Адрес доставки', onlyIf(byCourier)),
        field('floor', 'Этаж', { type: 'LONG', visible: byCourier }),
        field('visit', 'Когда привезти', { type: 'DATETIME', ...onlyIf(byCourier) }),
        field('speed', 'Срочность', { ...choice('COMBOBOX', speeds), interactive: true }),
        field('call', 'Удобное время для звонка', { type: 'TIME' }),
        field('price', 'Стоимость, ₽', { type: 'NUMBER', readonly: true, value: String(price) }),
        field('agreed', 'Согласен с тарифами банка', { type: 'LOGICAL', mandatory: true }),
      ]),
    ];
  },
  problem: (entry) => (Number(entry('card', 'limit')) > 300_000 ? 'Лимит не может быть больше 300 000 ₽' : undefined),
  sample: {
    card: { design: 'violet', account: '1010', limit: '15000', reports: 'never' },
    holder: { fio: 'Константинопольский Лев Игоревич', born: '2009-04-17', passport: '4023551870' },
    delivery: { branch: 'yuzhnoe', speed: 'usual', agreed: 'true' },
  },
};

/** What can be ordered, by groups. */
export const templateGroups: readonly { code: string; caption: string; templates: readonly Template[] }[] = [
  { code: 'certificates', caption: 'Справки о счетах', templates: [balance, visa] },
  { code: 'applications', caption: 'Заявления', templates: [familyCards] },
];

export const templates = templateGroups.flatMap((group) => group.templates);

/** Of the newest. All others have long been answered. */
const states = ['end', 'new', 'for_send', 'send', 'decline', 'cancel', 'wait_confirm'];

/** What "demo" has ordered before: some today and yesterday, and more than two pages in the previous quarter. */
export function earlierReferences(now: Date) {
  const quarter = new Date(now.getFullYear(), now.getMonth() - (now.getMonth() % 3));
  const midnight = new Date(`${day(0)}T00:00`).getTime();
  const moments = [
    ...[0.8, 0.6, 0.4].map((part) => new Date(midnight + (now.getTime() - midnight) * part)),
    ...['16:05', '09:40'].map((time) => new Date(`${day(-1)}T${time}`)),
    // Two a day, so that a day goes on from one page to the next.
    ...Array.from(
      { length: 34 },
      (_, place) => new Date(quarter.getFullYear(), quarter.getMonth(), -2 - (place >> 1), 15 - (place % 2)),
    ),
  ];
  return moments.map((created, place) => ({
    id: String(5200 - place),
    template: templates[place % templates.length],
    status: states[place] ?? (place % 6 ? 'end' : 'decline'),
    created,
  }));
}
