/** The bank's record of the customer, held as received. */
export interface ClientInfo {
  id?: string;
  inn?: string;
  surname?: string;
  firstname?: string;
  patronymic?: string;
  email?: string;
  /** Ten digits. */
  phone?: string;
  /** Eleven digits. */
  unmaskedPhone?: string;
  docName?: string;
  docSer?: string;
  docNum?: string;
  /** Charges are paid through the Faster Payments System by default. */
  sbpGisAccept?: boolean | string | number;
  [field: string]: unknown;
}

export interface UserPic {
  /** The picture as a data address; absent when there is none. */
  imageSrc?: string;
  /** The bank keeps no pictures: changing one is not offered. */
  restError?: true;
}

/** One bank of the directory "banks_ru". */
export interface BankRecord {
  bik: string;
  name?: string;
  corrAccount?: string;
  place?: string;
  typeCode?: string;
  [field: string]: unknown;
}

/** A payee as the bank's own look-ups know him. */
export interface CorrInfo {
  intName?: string;
  corrFullname?: string;
  corrBankBik?: string;
  [field: string]: unknown;
}

/** One payee of the customer's own directory. */
export interface Correspondent {
  fullname?: string;
  inn?: string;
  kpp?: string;
  status?: string;
  corrType?: string;
  accList?: CorrespondentAccount | CorrespondentAccount[];
  [field: string]: unknown;
}

export interface CorrespondentAccount {
  accNumber?: string;
  fullname?: string;
  inn?: string;
  kpp?: string;
  status?: string;
  corrType?: string;
  [field: string]: unknown;
}

export interface Correspondents {
  corrList: Correspondent[];
  accounts: CorrespondentAccount[];
}

export interface ScheduledPayment {
  payDate?: string;
  amount?: number | string;
  principal?: number | string;
  percent?: number | string;
  rest?: number | string;
}

export interface PaymentSchedule {
  factPays?: ScheduledPayment | ScheduledPayment[];
  planPays?: ScheduledPayment | ScheduledPayment[];
  currency?: { code?: string };
}

export interface TrustedDevice {
  id: string;
  name?: string;
  /** Milliseconds, or a time in ISO form. */
  lastLoginTime?: string | number;
}
