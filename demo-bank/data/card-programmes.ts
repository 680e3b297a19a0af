import { Refusal } from '../core/area.ts';
import { pageOf } from '../core/site.ts';

const note = (caption: string, description: string, picture: string) => ({
  caption,
  description,
  imageUrl: `/public/pictures/${picture}`,
});

const rubles = {
  ...{ currCode: '810', currIsoCode: 'RUR', commissionCurrCode: '810', commissionCurrIsoCode: 'RUR' },
  isVirtualCard: false,
  reserveAmount: '1500.00',
  urgentAmount: '1000.00',
  reopenAmount: '300.00',
  descriptionRef: pageOf('Тарифы по картам'),
};
const dollars = {
  ...{ currCode: '840', currIsoCode: 'USD', commissionCurrCode: '840', commissionCurrIsoCode: 'USD' },
  isVirtualCard: false,
  reserveAmount: '20.00',
  urgentAmount: '15.00',
  reopenAmount: '5.00',
  descriptionRef: pageOf('Тарифы по долларовым картам'),
};

/** The cards that the bank issues, with their fees; "Ext" are those of an additional card. */
export const cardProgrammes = [
  {
    ...rubles,
    id: 501,
    caption: 'Карта «Заречная»',
    type: 'Mir',
    validMonth: 60,
    openAmount: 0,
    openAmountExt: 0,
    image: '/public/pictures/card-green.svg',
    imageUrl: '/public/pictures/offer-green.svg',
    favourites: true,
    description: '<p>Бесплатная карта на каждый день. Кэшбэк <b>до 5 %</b> в магазинах города.</p>',
    productInfos: [
      note('Кэшбэк рублями', 'До 5 % в выбранных категориях', 'icon-coin.svg'),
      note('Без платы', 'Выпуск и обслуживание бесплатны', 'icon-card.svg'),
      note('Переводы', 'До 100 000 ₽ в месяц без комиссии', 'icon-arrow.svg'),
    ],
  },
  {
    ...rubles,
    id: 502,
    caption: 'Карта «Классика»',
    type: 'Visa Classic',
    validMonth: 48,
    openAmount: '500.00',
    monthAmount: '99.00',
    openAmountExt: '450.00',
    monthAmountExt: '49.00',
    image: '/public/pictures/card-blue.svg',
    imageUrl: '/public/pictures/offer-blue.svg',
    favourites: false,
    description: '<p>Для покупок и поездок.</p>',
  },
  {
    ...rubles,
    id: 504,
    caption: 'Цифровая карта',
    type: 'Mir',
    isVirtualCard: true,
    validMonth: 36,
    openAmount: 0,
    openAmountExt: 0,
    image: '/public/pictures/card-violet.svg',
    favourites: false,
  },
  {
    ...dollars,
    id: 503,
    caption: 'Карта «Путешествия»',
    type: 'MasterCard Gold',
    validMonth: 36,
    openAmount: '10.00',
    monthAmount: '2.00',
    openAmountExt: '10.00',
    image: '/public/pictures/card-teal.svg',
    imageUrl: '/public/pictures/offer-blue.svg',
    favourites: false,
    productInfos: [
      note('Мили за каждую покупку', 'До 5 % милями за билеты и гостиницы', 'icon-arrow.svg'),
      { caption: 'Страховка для всей семьи', imageUrl: '/public/pictures/icon-card.svg' },
    ],
  },
];

export function cardProgramme(id: unknown): (typeof cardProgrammes)[number] {
  const found = cardProgrammes.find((one) => String(one.id) === String(id));
  if (!found) throw new Refusal('Выберите карточный продукт');
  return found;
}

/** Where cards are handed out, as on the map. */
export const branches = [
  { id: '31', fullName: 'Отделение «Лесная», г. Заречье, Лесная улица, 20' },
  { id: '32', fullName: 'Отделение «Верхнеозёрское», Озёрный край, Верхнеозёрский проспект, 112' },
];
