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
