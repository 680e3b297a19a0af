import { bank } from './bank.ts';

const offices = 'Обслуживание частных лиц';
const services = {
  exchange: 'Обмен валюты',
  safes: 'Индивидуальные банковские сейфы',
  cash: 'Выдача наличных',
  deposit: 'Приём наличных',
  payments: 'Оплата услуг',
};

const kinds = {
  office: { typecode: '01', typeCaption: 'Отделения', worktime: 'Пн–пт 9:00–19:00, сб 10:00–16:00', phone: bank.phone },
  machine: { typecode: '02', typeCaption: 'Банкоматы', worktime: 'Круглосуточно', phone: bank.phone },
  terminal: { typecode: '10', typeCaption: 'Терминалы', worktime: 'Круглосуточно', phone: bank.phone },
};

type Place = readonly [
  kind: keyof typeof kinds,
  name: string,
  address: string,
  region: string,
  position: readonly [number, number] | undefined,
  ...services: string[],
];

const [city, lakes] = ['Заречье', 'Озёрный край'];
const { exchange, safes, cash, deposit, payments } = services;

const places: readonly Place[] = [
  [
    'office',
    'Отделение «Приморское»',
    'Приморское шоссе, 41, корпус 2',
    city,
    [55.763, 37.636],
    offices,
    exchange,
    safes,
  ],
  ['machine', 'Банкомат на вокзале', 'Вокзальная площадь, 1', city, [55.7745, 37.655], cash, deposit],
  ['office', 'Отделение «Лесная»', 'Лесная улица, 20', city, [55.7571, 37.63], offices, exchange],
  ['machine', 'Банкомат «Лесная»', 'Лесная улица, 20', city, [55.7572, 37.6302], cash, deposit, payments],
  ['office', 'Дополнительный офис «Константинопольский»', 'Площадь Победителей, 3', city, [55.7502, 37.6475], offices],
  ['terminal', 'Терминал в торговом центре «Берёзы»', 'Парковая аллея, 2', city, [55.7447, 37.6612], payments],
  ['office', 'Отделение «Берёзы»', 'Парковая аллея, 8, вход со двора', city, [55.7425, 37.6598], offices, safes],
  ['machine', 'Банкомат в аптеке', 'Улица Мира, 15', city, [55.7668, 37.6201], cash],
  ['machine', 'Банкомат в университете', 'Университетский проспект, 9', city, [55.7389, 37.6093], cash],
  // This one has no coordinates.
  ['machine', 'Банкомат в бизнес-центре', 'Набережная, 30', city, undefined, cash],
  ['terminal', 'Терминал на рынке', 'Рыночная улица, 4', city, [55.7519, 37.6722], payments],
  [
    'office',
    'Отделение «Верхнеозёрское»',
    'Верхнеозёрский проспект, 112',
    lakes,
    [55.8624, 37.7561],
    offices,
    exchange,
  ],
  ['machine', 'Банкомат «Верхнеозёрский»', 'Верхнеозёрский проспект, 112', lakes, [55.8625, 37.7563], cash, deposit],
  ['office', 'Отделение «Старая пристань»', 'Пристань, 1', lakes, [55.9108, 37.8019], offices],
  ['machine', 'Банкомат на пристани', 'Пристань, 1', lakes, [55.911, 37.8021], cash],
  ['machine', 'Банкомат в санатории', 'Санаторная улица, 7', lakes, [55.8871, 37.7214], cash],
  ['terminal', 'Терминал на автостанции', 'Дорожная улица, 2', lakes, [55.8702, 37.7433], payments],
  ['office', 'Отделение «Южное»', 'Южная улица, 50', city, [55.7003, 37.6284], offices, exchange, safes],
  ['machine', 'Банкомат «Южный»', 'Южная улица, 50', city, [55.7004, 37.6286], cash, deposit],
  ['terminal', 'Терминал в поликлинике', 'Больничный переулок, 3', city, [55.7301, 37.6477]],
];

/** Offices and machines as the dictionary lists them: in no order. */
export const atms = places.map(([kind, objname, addr, addinfo, position, ...offered], index) => {
  const { phone, ...about } = kinds[kind];
  return {
    objname,
    addr,
    addinfo,
    ...about,
    // The one in the sanatorium has no phone number.
    ...(index !== 15 && { phone }),
    ...(offered.length && { services: offered }),
    ...(position && { latitude: String(position[0]), longitude: String(position[1]) }),
  };
});
