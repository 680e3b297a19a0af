import type { DocSetting } from '@app/core/settings/doc-setting.types';
import { getBooleanDocSetting } from '@app/core/utils/values';
import { paysCharges, wayToBank } from '../curr.service';
import type { CurrControl, CurrDirection, CurrFormValue } from '../curr.types';
import type { CurrFieldName, currTitles } from './curr-fields';

/** What the bank allows in this form. */
export interface CurrSettings {
  /** All charges are taken from the account debited. */
  readonly chargesFromAccount: boolean;
  /** Charges can't be paid by the customer at all: the payee bears them. */
  readonly onlyBen: boolean;
  readonly multiCurr: boolean;
}

/** Without a list of settings nothing is limited. For a transfer within the bank only `chargesFromAccount` applies. */
export function currSettings(settings: readonly DocSetting[] | undefined, direction: CurrDirection): CurrSettings {
  const isOn = (name: string): boolean => !!getBooleanDocSetting(settings, name);
  const chargesFromAccount = isOn('COMMISSION_FROM_ACCOUNT');
  const isLimited = direction === 1 && !!settings;
  const fromOwn = ['ACCOUNT_SWITCH', 'CARD_SWITCH', 'DEPOSIT_SWITCH'].some((name) => isOn(`ACCOUNT_CHARGES/${name}`));
  return {
    chargesFromAccount,
    onlyBen: isLimited && !fromOwn && !chargesFromAccount,
    multiCurr: !isLimited || isOn('WITH_MULTI_CURR'),
  };
}

type Listed = CurrFieldName | keyof typeof currTitles;

const payeeAbroad = [
  'beneficiary',
  'corrIban',
  'corrFullname',
  'corrCountryCode',
  'corrPlace',
  'corrAddress',
  'beneficiaryResidentRus',
  'beneficiaryLegalEntity',
  'bank',
  'corrBankSwift',
  'corrBankName',
  'corrBankCountryCode',
  'corrBankPlace',
  'corrBankAddress',
  'intermediary',
  ...wayToBank,
  'details',
] as const satisfies readonly Listed[];

function chargesAccounts(value: CurrFormValue, { chargesFromAccount }: CurrSettings) {
  if (!paysCharges(value) || chargesFromAccount) return [];
  return value.isMultiCurr ? (['chargesAccId', 'chargesConvAccId'] as const) : (['chargesAccId'] as const);
}

/** The fields of the form, from top to bottom. */
export function listedFields(value: CurrFormValue, direction: CurrDirection, settings: CurrSettings): Listed[] {
  return [
    'payAmount',
    ...(direction === 1 ? (['isMultiCurr'] as const) : []),
    ...(value.isMultiCurr ? (['amount', 'currCode', 'currRate', 'isBankCurrRate'] as const) : []),
    'commissionType',
    ...chargesAccounts(value, settings),
    ...(direction === 1
      ? payeeAbroad
      : ([direction === 2 ? 'corrAccNumber' : 'corrCardNumber', 'corrFullname', 'corrBankBik'] as const)),
    'description',
    'otherInformationForBank',
  ];
}

/** The required controls. The sum debited is one also where the bank works it out: the customer must see it first. */
export function requiredFields(value: CurrFormValue, direction: CurrDirection, settings: CurrSettings): CurrControl[] {
  return [
    'accId',
    'payAmount',
    'corrFullname',
    'description',
    'commissionType',
    ...chargesAccounts(value, settings),
    ...(value.isMultiCurr ? (['amount', 'currCode'] as const) : []),
    ...(value.isMultiCurr && !value.isBankCurrRate ? (['currRate'] as const) : []),
    ...(direction === 1
      ? ([
          'corrIban',
          'corrCountryCode',
          'corrPlace',
          'corrAddress',
          'corrBankSwift',
          'corrBankName',
          'corrBankCountryCode',
          'corrBankAddress',
        ] as const)
      : []),
  ];
}
