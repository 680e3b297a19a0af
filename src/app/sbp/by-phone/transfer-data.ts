import { isTruthy } from '@app/core/utils/values';
import type { SbpClientSearchResult, SbpTransferByPhoneData } from '../sbp.types';

type Chosen = Pick<
  SbpTransferByPhoneData,
  'accId' | 'amount' | 'corrBankId' | 'corrPhone' | 'sbpComment' | 'codeSbpCountryDocId' | 'agreeRules'
>;

/**
 * The transfer as the bank takes it: what the customer has chosen, and the payee as his bank names him. The order of the
 * members is agreed, too.
 */
export function transferData(chosen: Chosen, found: SbpClientSearchResult): SbpTransferByPhoneData {
  const { recipient = {} } = found;
  return {
    accId: chosen.accId,
    amount: chosen.amount,
    corrBankId: chosen.corrBankId,
    corrBankBik: recipient.bic,
    corrPhone: chosen.corrPhone,
    corrAccNumber: recipient.accountNumber,
    corrFullname: recipient.name,
    corrPam: recipient.pam,
    corrInn: recipient.inn || undefined,
    corrAddress: recipient.address || undefined,
    isSelfBankTransfer: false,
    sbpControlValue: found.controlValue || undefined,
    sbpTimemark: found.timemark,
    senderPam: found.senderPam,
    sbpComment: chosen.sbpComment,
    sbpFpMessageId: found.fpMessageId || undefined,
    codeSbpCountryDocId: chosen.codeSbpCountryDocId,
    agreeRules: chosen.agreeRules,
    sbpOperationMe2me: isTruthy(found.sbpOperationMe2me),
  };
}

const timeIsUp = 'Время ожидания истекло';

/** Why a search found nobody. "3011": his bank did not answer in time. */
export function refusalText({ err, errMsg = '' }: SbpClientSearchResult): string {
  if (err === '3011') return errMsg || timeIsUp;
  return /timeout|таймаут/i.test(errMsg)
    ? 'Технические работы в банке получателя.\nПопробуйте повторить перевод через некоторое время.'
    : 'Свяжитесь с получателем средств и уточните реквизиты для зачисления денежных средств';
}
