/** The credits that can be applied for. */
export const creditTypes = [
  {
    id: 601,
    caption: 'Кредит на любые цели',
    orderNum: '1',
    description: '<p>До <b>1 500 000 ₽</b> без залога и поручителей.</p>',
    mobileImageUrl: '/public/pictures/offer-violet.svg',
    imageUrl: '/public/pictures/offer-violet.svg',
    favourites: true,
    productInfos: [{ order: '1', imageUrl: '/public/pictures/icon-coin.svg', description: 'Ставка от 16,9 % годовых' }],
  },
];
