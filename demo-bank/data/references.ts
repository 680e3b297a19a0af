import type { DcField, DcFieldGroup } from '../../src/app/info/dc.types.ts';
import type { Customer } from '../core/customer.ts';
import { day } from '../core/days.ts';

export interface Template {
  kind: string;
  title: string;
}

/** What can be ordered, by groups. */
export const templateGroups: readonly { code: string; caption: string; templates: readonly Template[] }[] = [
  {
    code: 'certificates',
    caption: 'Справки о счетах',
    templates: [
      { kind: 'balance', title: 'Справка об остатке на счёте' },
      { kind: 'accounts', title: 'Справка о наличии счетов' },
    ],
  },
  {
    code: 'applications',
    caption: 'Заявления',
    templates: [{ kind: 'address', title: 'Заявление об изменении адреса' }],
  },
  { code: 'archive', caption: 'Архивные документы', templates: [] },
];

const states = [
  { status: 'end', statusCaption: 'ИСПОЛНЕН' },
  { status: 'for_send', statusCaption: 'В ОБРАБОТКЕ' },
  { status: 'decline', statusCaption: 'ОТКЛОНЁН' },
  { status: 'new', statusCaption: 'НЕ ПОДПИСАН' },
];

/** What "demo" has ordered before: some today, and more than two pages in the previous quarter. */
export function earlierReferences() {
  const kinds = templateGroups.flatMap(({ templates }) => templates);
  const now = new Date();
  const lastOfQuarter = new Date(now.getFullYear(), now.getMonth() - (now.getMonth() % 3), 0);
  const daysBack = Math.round((now.getTime() - lastOfQuarter.getTime()) / 86_400_000);
  const days = [0, 0, -1, -1, ...Array.from({ length: 34 }, (_, index) => -daysBack - Math.floor(index / 2))];
  return days.map((back, index) => ({
    ...kinds[index % kinds.length],
    ...states[index % states.length],
    docDate: day(back),
    createStamp: `${day(back)}T${String(9 + (index % 9)).padStart(2, '0')}:30:00`,
    // One is still without a number.
    docNumber: index === 3 ? undefined : String(5200 - index),
  }));
}

type Entries = Readonly<Record<string, unknown>>;

const field = (name: string, caption: string, more: Partial<DcField> = {}): DcField => ({
  name,
  caption,
  type: 'STRING',
  visible: true,
  ...more,
});
const word = (code: string, caption: string) => ({ code, caption });

const languages = [word('ru', 'Русский'), word('en', 'Английский')];
const branches = [word('lesnaya', 'Отделение «Лесная»'), word('primorskoe', 'Отделение «Приморское»')];
const phoneMask = { mask: '+7 (###) ###-####', definitions: '#:[0-9]' };

/** The form of a template, as it follows from what is entered: the same entries give the same form. */
export function formOf(kind: string, { person, products }: Customer, entries: Entries = {}): DcFieldGroup[] {
  const wantsBalance = entries['withBalance'] === 'true';
  const accounts = products
    .filter(({ productType }) => productType === 'account')
    .map(({ id, info, number }) => ({ code: id, caption: info, description: `*${number.slice(-4)}` }));
  if (kind === 'address') {
    return [
      {
        name: 'client',
        caption: 'Заявитель',
        visible: true,
        fields: [
          field('fio', 'ФИО', { value: `${person.surname} ${person.firstname} ${person.patronymic}`, readonly: true }),
          field('phone', 'Контактный телефон', { value: person.phone, properties: phoneMask }),
        ],
      },
      {
        name: 'address',
        caption: 'Новый адрес',
        visible: true,
        maxCount: 3,
        fields: [field('street', 'Улица и дом', { mandatory: true }), field('since', 'Живёте там с', { type: 'DATE' })],
      },
    ];
  }
  return [
    {
      name: 'about',
      caption: 'Сведения о справке',
      visible: true,
      fields: [
        field('account', 'Счёт', { type: 'VELTRANE_DIC', mandatory: true, interactive: true, dicItems: accounts }),
        field('language', 'Язык справки', {
          type: 'CUSTOM_DIC_COMBOBOX',
          componentType: 'TABBAR',
          dicItems: languages,
          mandatory: true,
        }),
        ...(kind === 'balance'
          ? [
              field('withBalance', 'Указать остаток на дату', { type: 'LOGICAL' }),
              field('balanceDay', 'Дата остатка', { type: 'DATE', visible: wantsBalance, mandatory: wantsBalance }),
              field('scans', 'Подтверждающие документы', {
                type: 'ATTACH',
                properties: { fileAvailableExpansion: ['pdf', 'jpg', 'png'], fileMaxSize: '5120' },
              }),
            ]
          : []),
        field('branch', 'Где получить', { type: 'VELTRANE_DIC', componentType: 'CONTEXT', dicItems: branches }),
      ],
    },
  ];
}

export const searchBranches = (text: string) =>
  branches.filter(({ caption }) => caption.toLowerCase().includes(text.toLowerCase()));
