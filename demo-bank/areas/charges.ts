import { Refusal, type Area, type Bank, type BankDocument } from '../core/area.ts';
import type { Customer, PayerDocument } from '../core/customer.ts';
import { agreement, grouped, some } from '../core/lists.ts';
import { decimal, kopecks } from '../core/money.ts';
import { fullName } from '../core/products.ts';
import {
  chargesOf,
  documentTypes,
  tellsNotice,
  isFound,
  payerOf,
  refusals,
  stateDuties,
  unbelted,
  type Charge,
} from '../data/charges.ts';

interface Payment {
  accId: string;
  /** The charge is named by `id` or by `invoiceIdentifier`. */
  id?: string;
  invoiceIdentifier?: string;
  amount?: string | number;
  agreeRules?: boolean;
}

const fees: Readonly<Record<string, (amount: number) => number>> = {
  doc_invoice: (amount) => Math.max(10_00, Math.round(amount * 0.01)),
  doc_invoice_sbp: (amount) => Math.round(amount * 0.004),
  doc_invoice_qr_sbp: (amount) => Math.round(amount * 0.004),
};

const limits = { 'AMOUNT_LIMIT/MIN_VALUE': '1', 'AMOUNT_LIMIT/MAX_VALUE': '100000' };

/** Those of the charges that aren't paid, with the sum that is left. A payment that is declined settles nothing. */
export const openOf = (bank: Bank, customer: Customer, charges: readonly Charge[]): Charge[] =>
  charges.flatMap((charge) => {
    const whole = kopecks(charge.amount);
    const rest = ['doc_invoice', 'doc_invoice_sbp']
      .flatMap((type) => bank.documents(customer, type))
      .filter(({ body }) => body.invoiceIdentifier === charge.invoiceIdentifier)
      .filter(({ confirmed, status }) => confirmed && status !== 'decline')
      .reduce((rest, { body }) => rest - kopecks(body.amount), whole);
    const amountOriginal = decimal((kopecks(charge.amountOriginal) * rest) / whole);
    return rest > 0 ? { ...charge, amount: decimal(rest), amountOriginal } : [];
  });

/** Government charges and payer documents. */
export const charges: Area = (bank) => {
  for (const { login, person, payerDocuments } of bank.customers) payerDocuments.push(...payerOf(login, person.inn));
  const all = new Map(bank.customers.map((one) => [one, chargesOf(one.login, one.person.inn)]));
  let lastId = 6100;

  const own = (customer: Customer): Charge[] => {
    const licences = customer.payerDocuments.filter(({ identityDocType }) => identityDocType === 'vu');
    return [...all.get(customer)!, ...licences.map(unbelted)];
  };
  const found = (customer: Customer, { id, invoiceIdentifier }: Omit<Payment, 'accId'>) => {
    const known = [...own(customer), ...stateDuties()];
    const charge = known.find((one) => one.invoiceIdentifier === invoiceIdentifier || one.id === String(id));
    if (!charge) throw new Refusal('Начисление не найдено');
    return charge;
  };

  bank.get('rest/personal/gis_gmp/invoices', ({ customer }) => {
    const charges = own(customer).filter((charge) => isFound(charge, customer.payerDocuments));
    return { docs: some(openOf(bank, customer, charges)) };
  });
  bank.get('rest/personal/gis_gmp/getchargers', ({ customer, query }) => {
    const charges = [...own(customer), ...stateDuties()].filter(({ uin }) => uin === query['uin']);
    return { docs: some(openOf(bank, customer, charges).map(({ id: _, ...charge }) => charge)) };
  });

  // Who pays

  bank.get('rest/personal/gis_gmp/identity_docs', () => ({ docs: documentTypes }));
  bank.get('rest/personal/gis_gmp/payer', ({ customer }) => ({
    id: customer.person.id,
    docs: some(
      customer.payerDocuments.map((document) => {
        const type = documentTypes.find(({ id }) => id === document.identityDocType);
        return { ...document, name: type?.name, groupName: type?.groupName };
      }),
    ),
  }));
  bank.post('rest/personal/gis_gmp/change_payer_details', ({ customer, body }) => {
    if (body<{ id?: string }>().id !== customer.person.id) throw new Refusal('Плательщик не найден');
    for (const { id, ...fields } of body<{ docs: PayerDocument[] }>().docs) {
      const known = customer.payerDocuments.find((document) => document.id === id);
      if (known) Object.assign(known, fields);
      else customer.payerDocuments.push({ id: String(++lastId), ...fields });
    }
    return {};
  });

  // "second" pays through fast payments unless he says otherwise.
  for (const customer of bank.customers) customer.sbpGisAccept = customer.login === 'second';
  bank.put('rest/personal/gis_gmp/document/create/doc_invoice_sbp/gis_accept', ({ customer, query }) => {
    customer.sbpGisAccept = query['accept'] === 'true';
  });

  // What a payment takes and tells, whichever way it goes

  const sums = ({ docType, body }: Pick<BankDocument, 'docType' | 'body'>) => {
    const amount = kopecks(body.amount);
    return { amount, commission: fees[docType](amount) };
  };
  const spend = (document: BankDocument, customer: Customer) => {
    const { id, docType, body } = document;
    const { amount, commission } = sums(document);
    customer.spend(body.accId, amount, {
      details: body.description ?? body.sbpComment,
      category: 'Услуги',
      partner: body.corrFullname,
      commission,
      document: { id, docType },
    });
  };
  const display = (document: BankDocument) => {
    const { id, body, customer } = document;
    const { amount, commission } = sums(document);
    return {
      amount: body.amount && decimal(amount),
      comissionAmount: decimal(commission),
      amountAll: decimal(amount + commission),
      factFullname: fullName(customer.person),
      factInn: customer.person.inn,
      // A person has no KPP, which the state writes as "0".
      factKpp: '0',
      uip: `1${id.padStart(24, '0')}`,
      bizmsgid: `GIS${id}`,
      actions: document.confirmed ? ['print'] : [],
    };
  };
  /** The charge goes into its document, as it is on that day. */
  const ordered = (customer: Customer, { accId, amount, ...payment }: Payment) => {
    const whole = found(customer, payment);
    const [charge = whole] = openOf(bank, customer, [whole]);
    return { ...charge, accId: customer.product(accId).id, amount: amount ?? charge.amount };
  };

  // From an account

  const messages = {
    'USER_MESSAGES/WARNING_IF_EMPTY': 'По этому УИН начислений нет. Проверьте номер',
    'USER_MESSAGES/IS_NEED_REQUEST_MESSAGE': 'Начисления сейчас не ищутся. Попробуйте позднее',
  };
  const form = (customer: Customer, rules?: string) => ({
    accIdProducts: grouped(customer.payers('RUR')),
    docSettings: bank.docSettings({ ...limits, ...agreement(rules) }),
  });
  bank.post('rest/personal/gis_gmp/invoice', ({ customer, query, body, create }) => {
    const payment = body<Payment>();
    if (query['mode'] === 'products') return { docSettings: bank.docSettings(messages) };
    if (!payment.accId) return form(customer, 'Согласен с условиями оплаты начислений');
    const charge = ordered(customer, payment);
    if (query['mode'] === 'commission') {
      return { amount: decimal(sums({ docType: 'doc_invoice', body: charge }).commission) };
    }
    const errorText = payment.agreeRules ? refusals[charge.invoiceIdentifier]?.plain : 'Примите условия оплаты';
    return errorText ? { errorText } : create('doc_invoice', charge);
  });
  bank.document('doc_invoice', { name: 'Оплата начисления', execute: spend, model: 'invoiceDoc', display });

  // Through fast payments, one or several

  const sbpInvoice = 'rest/personal/gis_gmp/document/create/doc_invoice_sbp';
  bank.get(`${sbpInvoice}/info/products`, ({ customer }) => form(customer));
  bank.post(`${sbpInvoice}/commission`, ({ customer, body }) => {
    const commissions = body<Payment[]>().map((payment) => {
      return sums({ docType: 'doc_invoice_sbp', body: ordered(customer, payment) }).commission;
    });
    return { amount: decimal(commissions.reduce((sum, one) => sum + one, 0)) };
  });
  bank.post(sbpInvoice, ({ customer, body, create }) => ({
    invoices: some(
      body<Payment[]>().map((payment) => {
        const charge = ordered(customer, payment);
        const { invoiceIdentifier, requisiteCheckCode } = charge;
        const error = requisiteCheckCode ? refusals[invoiceIdentifier]?.sbp : 'Реквизиты не прошли проверку';
        return error ? { invoiceIdentifier, error } : { docId: create('doc_invoice_sbp', charge).id };
      }),
    ),
  }));
  bank.document('doc_invoice_sbp', {
    name: 'Оплата начисления через СБП',
    sbp: true,
    way: ({ body }) =>
      body.invoiceIdentifier === tellsNotice ? ['for_send_sbp', 'send_sbp', 'gis_notify', 'end'] : undefined,
    execute: spend,
    model: 'invoiceSbpDocument',
    display,
  });

  // By a code, whose document is there since it was scanned

  const code = 'rest/personal/sbp/invoice_by_qrcode';
  const withSum = ({ body }: BankDocument, { accId, amount }: Payment) => ({
    ...body,
    accId,
    ...(body.sbpScenario === 'C2G_OPEN_SUM' && { amount }),
  });
  bank.get(`${code}/products`, ({ customer }) => form(customer));
  bank.get(`${code}/setup`, ({ customer }) => ({ docSettings: form(customer).docSettings }));
  bank.post(`${code}/commission`, ({ customer, body }) => {
    const payment = body<Payment>();
    const { docType, ...document } = bank.find(payment.id!, customer);
    const { commission } = sums({ docType, body: withSum({ docType, ...document }, payment) });
    return { amount: decimal(commission) };
  });
  bank.post(`${code}/update`, ({ customer, body, create }) => {
    const payment = body<Payment>();
    const document = bank.find(payment.id!, customer);
    const charge = withSum(document, payment);
    const within = kopecks(charge.amount) >= 1_00 && kopecks(charge.amount) <= 100_000_00;
    return within ? create(document.docType, charge, document.id) : { errorText: 'Сумма вне допустимых границ' };
  });
  bank.document('doc_invoice_qr_sbp', {
    name: 'Оплата начисления по QR-коду',
    sbp: true,
    execute: spend,
    model: 'sbpInvoiceByQrCodeDocument',
    display,
  });
};
