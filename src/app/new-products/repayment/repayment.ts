import type { AbstractControl, ValidationErrors } from '@angular/forms';
import type { ScheduledPayment } from '@app/core/customer/user-data.types';
import {
  dateYYYYMMDD,
  formatDateDMY,
  formatDateStringDDMMMMYYYY,
  readDay,
  revertFormatDateDMY,
} from '@app/core/utils/dates';
import { readDecimal } from '@app/core/utils/money';
import { ptDateValidator } from '@app/core/utils/validators';

/** The whole debt; the other types are parts of it. */
export const fullRepayment = 3;

/** A typed date, with what is missing at its end taken from today; nothing for what is no day. */
export function readRepaymentDate(text: string | null | undefined): string | undefined {
  const typed = (text ?? '').split('.').filter(Boolean);
  const today = formatDateDMY(new Date(), '.').split('.');
  const date = [...typed, ...today.slice(typed.length)].join('.');
  return typed.length && !ptDateValidator({ value: date } as AbstractControl) ? date : undefined;
}

/** From today on. */
export function repaymentDateValidator({ value }: AbstractControl<string | null>): ValidationErrors | null {
  const date = readRepaymentDate(value);
  return date && dateYYYYMMDD(date) >= revertFormatDateDMY(new Date(), '-') ? null : { invalidDate: true };
}

/** With a maximum of 0 every amount passes. */
export const maxAmountValidator =
  (maximum: () => number) =>
  ({ value }: AbstractControl<string | null>): ValidationErrors | null =>
    maximum() && readDecimal(value) > maximum() ? { maxAmountExceeded: { value, maximum: maximum() } } : null;

interface ConfirmedRepayment {
  readonly repaymentType: number;
  readonly repaymentAmount: string;
  /** "2027-03-05" */
  readonly repaymentDate: string;
  /** The number of the account that is debited. */
  readonly accNumber?: string;
  /** What else is due for the credit, as far as it is known. */
  readonly payments: readonly ScheduledPayment[];
}

/** What will be debited and when, as far as the bank has told it. */
export function prepareSuccessMessage(repayment: ConfirmedRepayment): string {
  const { repaymentType, repaymentDate, accNumber, payments } = repayment;
  const amount = `${repayment.repaymentAmount}\u00a0₽`;
  const day = formatDateStringDDMMMMYYYY(repaymentDate, false).toLowerCase();
  const planned = payments.find(({ payDate }) => readDay(payDate) === repaymentDate)?.amount;
  const monthly = planned ? `ежемесячный платёж ${planned}\u00a0₽ и ` : '';
  const debited =
    repaymentType === fullRepayment
      ? `${day} будет произведено полное досрочное списание платежа в размере ${amount}`
      : `${day} спишется ${monthly}сумма досрочного погашения — ${amount}`;
  const reminder = accNumber && `Проверьте, чтобы на счету *${accNumber.slice(-4)} было достаточно средств`;
  return `\n${[debited, reminder].filter(Boolean).join('\n\n')}\n`;
}
