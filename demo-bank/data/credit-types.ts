const question = (attrName: string, caption: string, typeCode: string, more: object = {}) => ({
  attrName,
  caption,
  typeCode,
  notNull: false,
  ...more,
});

/** The credits that can be applied for, with what the bank asks for each. */
export const creditTypes = [
  {
    id: 'cash',
    caption: 'Кредит на любые цели',
    orderNum: '1',
    description: '<p>До <b>1 500 000 ₽</b> без залога и поручителей.</p>',
    mobileImageUrl: '/public/pictures/offer-violet.svg',
    imageUrl: '/public/pictures/offer-violet.svg',
    favourites: true,
    productInfos: [
      { order: '2', imageUrl: '/public/pictures/icon-arrow.svg', description: 'Решение за два часа' },
      { order: '1', imageUrl: '/public/pictures/icon-coin.svg', description: 'Ставка от 16,9 % годовых' },
    ],
    groupParameters: [
      {
        caption: 'Кредит',
        attrForGroupParameters: [
          question('AMOUNT', 'Сумма кредита', 'NUMBER', { notNull: true }),
          question('TERM', 'Срок в месяцах', 'LONG', { notNull: true }),
          question('PURPOSE', 'Цель кредита', 'CUSTOM_DIC_COMBOBOX', {
            notNull: true,
            propData: { name: 'CUSTOM_DICTIONARY_NAME', value: 'credit_purpose' },
          }),
          question('INSURANCE', 'Страхование жизни', 'LOGICAL', { notNull: true }),
        ],
      },
      {
        caption: 'О себе',
        attrForGroupParameters: [
          question('WORK.NAME', 'Место работы', 'STRING', {
            notNull: true,
            propData: [{ name: 'MAXLENGTH', value: '50' }],
          }),
          question('WORK.SINCE', 'Работаете с', 'DATE'),
          question('CALL', 'Удобное время звонка', 'TIME'),
        ],
      },
      {
        // Its two fields are "Дата" and "Время": only the group tells of what.
        caption: 'Когда вы придёте в офис',
        attrForGroupParameters: question('VISIT', 'Когда вы придёте в офис', 'DATETIME'),
      },
    ],
  },
  {
    id: 'repair',
    caption: 'Кредит на ремонт',
    orderNum: '2',
    description: '<p>Для тех, кто обновляет дом.</p>',
    favourites: false,
    groupParameters: {
      caption: 'Кредит',
      attrForGroupParameters: question('AMOUNT', 'Сумма кредита', 'NUMBER', { notNull: true }),
    },
  },
];

export const creditPurposes = [
  { code: 'TRAVEL', caption: 'Путешествие', positionNum: '2' },
  { code: 'REPAIR', caption: 'Ремонт', positionNum: '1' },
  { code: 'OTHER', caption: 'Другое' },
];
