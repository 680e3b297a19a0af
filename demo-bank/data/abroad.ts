/** Countries to which the bank sends money; the last one is that of the foreign banks here. */
export const countries = [
  { code: '051', name: 'Армения', mnemo2: 'AM' },
  { code: '156', name: 'Китай', mnemo2: 'CN' },
  { code: '398', name: 'Казахстан', mnemo2: 'KZ' },
  { code: '784', name: 'Объединённые Арабские Эмираты', mnemo2: 'AE' },
  { code: '792', name: 'Турция', mnemo2: 'TR' },
  { code: '999', name: 'Приозёрная Республика', mnemo2: 'XX' },
];

/** To whom customers have sent money before, by login. */
export const beneficiaries: Record<string, readonly object[]> = {
  demo: [
    {
      iban: 'XX29NHBK60161331926819',
      fullname: 'LAKE HOUSE RENTALS LTD',
      countryCode: '999',
      place: 'RIVERTON',
      address: '7 Pier Road',
      bankSwift: 'NHBKXX22',
      bankName: 'NORTH HARBOUR BANK',
      bankPlace: 'RIVERTON',
      bankAddress: '12 Harbour Street',
    },
    {
      iban: 'XX82LKSD10402233445566',
      fullname: 'ANNA WEAVER',
      countryCode: '999',
      place: 'LAKEFIELD',
      address: '31 Orchard Lane',
      bankSwift: 'LKSDXX2L',
      bankName: 'LAKESIDE SAVINGS',
      bankAddress: '4 Mill Lane',
    },
  ],
};
