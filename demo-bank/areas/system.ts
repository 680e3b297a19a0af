import { ServerSettingKeys, type ServerResource } from '../../src/app/core/settings/server-setting-keys.ts';
import type { Area } from '../core/area.ts';
import { pageOf, site } from '../core/site.ts';

/** Settings of the bank, versions, content collections and dictionaries. */
export const system: Area = (bank) => {
  bank.get('rest/personal/system/property', ({ customer, query }) => {
    const { 'IQCHANNELS/URL': chat, ...switches } = bank.switches;
    // The first customer has spending statistics, the other one suggestions of names and organisations, unless a setting
    // decides for both.
    const isFirst = customer === bank.customers[0];
    const own = { 'PFM/ENABLED': Number(isFirst), 'DA_DATA/ENABLED': Number(!isFirst) };
    const all = { ...switches, ...own, ...bank.given, 'IQCHANNELS/URL': chat || site };
    const keys: readonly string[] | undefined = ServerSettingKeys[query['resource'] as ServerResource];
    return Object.fromEntries(Object.entries(all).filter(([key]) => !keys || keys.includes(key)));
  });

  bank.get('rest/public/system-info', () => ({
    deprecatedVersionMobileiOS: '1.0.0, 3.9.1',
    deprecatedVersionMobileAndroid: '1.0.0, 3.9.1',
  }));

  bank.collection('appLinks', () => ({
    fields: { fieldName: {}, url: {} },
    entries: [
      { fieldName: 'ios', url: pageOf('Приложение банка в App Store') },
      { fieldName: 'android', url: pageOf('Приложение банка в Google Play') },
    ],
  }));
  bank.collection('footerLinks', () => ({
    fields: { fieldName: {}, fieldValue: {}, url: {}, display: {} },
    entries: [
      {
        fieldName: 'kboStatement',
        fieldValue: 'Условия обслуживания',
        url: pageOf('Условия обслуживания'),
        display: true,
      },
      {
        fieldName: 'protectyourselfrules',
        fieldValue: 'Как защитить себя от мошенников',
        url: pageOf('Как защитить себя от мошенников'),
        display: true,
      },
    ],
  }));
  bank.collection('References', () => ({
    fields: { name: {}, index: {} },
    entries: [
      { name: 'Справка об остатке на счёте', index: '2' },
      { name: 'Справка о наличии счетов', index: '1' },
      { name: 'Справка о закрытии кредита', index: '10' },
    ],
  }));
  bank.collection('TermsForCreditingFunds', () => ({
    fields: { code: {}, description: {} },
    entries: [
      { code: 'transfer_rur_other', description: 'Деньги поступят получателю в течение одного рабочего дня.' },
      { code: 'transfer_rur_self', description: 'Деньги поступят сразу: получатель тоже клиент банка.' },
      { code: 'best2pay_transfer', description: 'Деньги поступят на карту в течение нескольких минут.' },
      { code: 'doc_service', description: 'Платёж поступит получателю в течение трёх рабочих дней.' },
    ],
  }));
};
