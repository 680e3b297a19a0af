import { Refusal } from '../core/area.ts';

/** The catalogue of what can be paid for. */
interface Group {
  id: string;
  name: string;
  /** Lines of its picture, on a field of 24 by 24. */
  picture: string;
  /** Paid by phone number alone. */
  fastPay?: true;
  services: readonly [id: string, name: string][];
}

export const groups: readonly Group[] = [
  {
    id: '1',
    name: 'Мобильная связь',
    fastPay: true,
    picture: 'M8 3h8a1 1 0 0 1 1 1v16a1 1 0 0 1-1 1H8a1 1 0 0 1-1-1V4a1 1 0 0 1 1-1zM7 17h10',
    services: [
      ['101', 'Северная волна'],
      ['102', 'Эхо'],
      ['103', 'Позывной'],
    ],
  },
  {
    id: '2',
    name: 'Интернет/Телевидение',
    picture: 'M3 10a13 13 0 0 1 18 0M6 13.5a8 8 0 0 1 12 0M9.5 17a3.5 3.5 0 0 1 5 0M12 20v.01',
    services: [
      ['201', 'Тихая сеть'],
      ['202', 'Заречье-Телеком'],
      ['203', 'Домашний экран'],
    ],
  },
  {
    id: '3',
    name: 'Квартплата/ЖКУ',
    picture: 'M4 11l8-7 8 7v9H4zM10 20v-6h4v6',
    services: [
      ['301', 'ТСЖ «Лесная, 14»'],
      ['302', 'Заречный водоканал'],
      ['303', 'Заречные тепловые сети'],
      ['304', 'Энергосбыт Верхнеозёрск'],
    ],
  },
  {
    id: '4',
    name: 'Транспорт',
    picture: 'M5 17V7a2 2 0 0 1 2-2h10a2 2 0 0 1 2 2v10zM5 12h14M8 17v2M16 17v2M8.5 14.5v.01M15.5 14.5v.01',
    services: [
      ['401', 'Проездной «Заречье»'],
      ['402', 'Парковки города'],
    ],
  },
  {
    id: '5',
    name: 'Образование',
    picture: 'M2.5 9.5L12 5l9.5 4.5L12 14zM6.5 11.5V16c3 2.5 8 2.5 11 0v-4.5',
    services: [
      ['501', 'Детский сад № 17 «Ромашка»'],
      ['502', 'Школа искусств № 2'],
    ],
  },
  {
    id: '6',
    name: 'Благотворительность',
    picture: 'M12 20C5 15.5 3 12 3 9a4.5 4.5 0 0 1 9-1 4.5 4.5 0 0 1 9 1c0 3-2 6.5-9 11z',
    services: [
      ['601', 'Фонд «Тёплый дом»'],
      ['602', 'Приют «Четыре лапы»'],
    ],
  },
];

/** A service of the catalogue with its provider, or a Refusal. */
export function providerOf(serviceId: string): { id: string; name: string; providerId: string } {
  const group = groups.find(({ services }) => services.some(([id]) => id === serviceId));
  const service = group?.services.find(([id]) => id === serviceId);
  if (!service) throw new Refusal('Поставщик услуг не найден');
  return { id: serviceId, name: service[1], providerId: `P${serviceId}` };
}

/** The operator of a phone of ten digits, by its code. "000" is nobody's. */
export function operatorOf(phone: string): string | undefined {
  const code = Number(phone.slice(0, 3));
  return code ? ['101', '102', '103'][code % 3] : undefined;
}

export const pictureOf = (group: string): string => `rest/public/payment_services/picture/${group}.svg`;

export const draw = (lines: string): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24" fill="none" stroke="#37792b" stroke-width="1.5" stroke-linecap="round" stroke-linejoin="round"><path d="${lines}"/></svg>`;
