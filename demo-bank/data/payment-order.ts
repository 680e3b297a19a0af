import { taxNumber } from './numbers.ts';

const coded = (items: Readonly<Record<string, string>>) =>
  Object.entries(items).map(([code, caption]) => ({ code, caption }));

/** Lists of codes for payments to the budget, by the names under which the app asks for them. */
export const codeLists: Readonly<Record<string, readonly object[]>> = {
  pay_stat: coded({
    13: 'физическое лицо, которое платит налог',
    16: 'физическое лицо, которое платит таможне',
    24: 'физическое лицо, которое платит за услуги государства',
    31: 'взыскание по исполнительному документу',
    33: 'уплата долга, который ещё не взыскан',
  }),
  pay_kbk: coded({
    '18210102010011000110': 'Налог на доходы физических лиц',
    '18210601010031000110': 'Налог на имущество',
    '18210604012021000110': 'Транспортный налог',
    '15311009000010000510': 'Таможенные платежи',
    '18811601121010001140': 'Штрафы ГИБДД',
  }),
  pay_ground: coded({ 0: 'не указано', ТП: 'платёж текущего года', ЗД: 'добровольная уплата долга' }),
  pay_taxperiod: coded({ 0: 'не указан', МС: 'месяц', КВ: 'квартал', ПЛ: 'полугодие', ГД: 'год' }),
  ru_rko_identity_doc_type_taxes: [
    { code: '01', description: 'паспорт гражданина РФ' },
    { code: '02', description: 'свидетельство о рождении' },
    { code: '10', description: 'паспорт иностранного гражданина' },
  ],
};

export const ndsTypes = [
  { id: 1, caption: 'Без НДС' },
  { id: 2, caption: 'НДС 10 %' },
  { id: 3, caption: 'НДС 20 %' },
];

/** The directory of organisations and names, for those banks that have one. */
export const organisations = [
  ['780512306', 'ООО «Столярная мастерская»'],
  ['780512417', 'ООО «Стекольный двор»'],
  // A branch has the INN of its organisation, and a KPP of its own.
  ['780512417', 'Филиал в Степном', '340243001'],
  ['780633208', 'АНО «Школа парусного спорта»'],
].map(([digits, name, kpp = `${digits.slice(0, 4)}01001`]) => ({ inn: taxNumber(digits), kpp, name }));

export const fio: Readonly<Record<string, readonly string[]>> = {
  surname: ['Морозов', 'Морозова', 'Мельников', 'Мельникова', 'Белозёрская', 'Сантехников'],
  name: ['Анна', 'Андрей', 'Антон', 'Валерий', 'Галина', 'Михаил', 'Мария'],
  patronymic: ['Андреевич', 'Андреевна', 'Ильинична', 'Петрович', 'Петровна', 'Сергеевич', 'Сергеевна'],
};
