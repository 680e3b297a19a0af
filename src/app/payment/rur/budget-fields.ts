import { computed, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type AbstractControl, type ValidatorFn, Validators } from '@angular/forms';
import { type Observable, distinctUntilChanged, merge } from 'rxjs';
import { controlSignals } from '@app/core/forms/control-signals';
import { UserDataService } from '@app/core/customer/user-data.service';
import type { BankRecord, ClientInfo } from '@app/core/customer/user-data.types';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import { readStamp } from '@app/core/utils/dates';
import { removeSpacesOrDots } from '@app/core/utils/text';
import { getDocSetting, getRecords, isTruthy } from '@app/core/utils/values';
import type { PaymentFormField, PaymentFormOption } from '@app/documents/payment-form.types';
import type { PaymentPrefill } from '../base-payment.component';
import { type CorrType, isNalogOrGisTransfer } from '../rur.types';
import { upTo } from './form-fields';
import { join, type RurControl, type RurForm } from './rur-form';

/** The dictionaries of a payment order, by their names at the bank. */
export const dictionaries = [
  'pay_stat',
  'pay_kbk',
  'pay_ground',
  'pay_taxperiod',
  'ru_rko_identity_doc_type_taxes',
] as const;

interface DictionaryItem {
  readonly code?: string;
  readonly caption?: string;
  readonly description?: string;
}

export interface BudgetData {
  readonly client: ClientInfo;
  /** The dictionaries' entries, in the order of `dictionaries`. */
  readonly lists: readonly (readonly DictionaryItem[])[];
}

interface TreasuryAccount {
  readonly id: string;
  readonly number: string;
}

const thirdPartyFieldsNames = ['factId', 'factPayerName', 'factInn', 'factKpp', 'factDoccode', 'factDocnum'] as const;
const factCorrFieldsNames = ['corrFactFullname', 'corrFactInn', 'corrFactKpp', 'corrFactPersonalAccNumber'] as const;
const _58NFZFieldsNames = [
  ...(['factId', 'factPayerName', 'factInn', 'factKpp'] as const),
  ...factCorrFieldsNames,
  'paymentIdKnpa',
] as const;

const initStat: Partial<Record<CorrType, string>> = { nalog: '13', tamozh: '16', gis_gmp: '24' };

/** Whether the date has come from which a payment must name the actual payer and recipient (law 58-FZ). */
export function check58nFz(settings: readonly DocSetting[]): boolean {
  const begin = readStamp(getDocSetting(settings, 'FZ_58H_BEGIN_DATE'));
  return !!begin && begin.getTime() <= Date.now();
}

/** What a transfer to the budget has beside the recipient and the sum. */
export class BudgetFields {
  readonly #userData = inject(UserDataService);
  readonly #destroyRef = inject(DestroyRef);
  readonly #form: RurForm;
  readonly #type: CorrType;
  readonly #fields: readonly PaymentFormField[];
  readonly #is58NFZEnabled: boolean;

  /** The accounts of the treasury whose BIK stands in the form. */
  readonly currentBankRuAccounts = signal<readonly TreasuryAccount[]>([]);
  readonly #account = computed(() => {
    const { corrBankRuAccId } = this.#values();
    return this.currentBankRuAccounts().find(({ number }) => number === corrBankRuAccId);
  });
  /** Of several treasury accounts one must be chosen. */
  readonly #accountIsChosen: ValidatorFn = ({ value }) => {
    const accounts = this.currentBankRuAccounts();
    return accounts.length && !accounts.some(({ number }) => number === value) ? { account: true } : null;
  };
  readonly #values;
  #treasury?: BankRecord;
  /** The treasury account of a template, kept until its bank has been looked up. */
  #wantedAccount?: { readonly bik: unknown; readonly id: string };

  constructor(form: RurForm, type: CorrType, fields: readonly PaymentFormField[], is58NFZEnabled: boolean) {
    this.#is58NFZEnabled = is58NFZEnabled;
    this.#form = form;
    this.#type = type;
    this.#fields = fields;
    this.#values = controlSignals(form).value;
  }

  open({ client, lists }: BudgetData, settings: readonly DocSetting[]): void {
    const { controls } = this.#form;
    controls.uin.addValidators(Validators.required);
    controls.uin.updateValueAndValidity();
    controls.corrBankRuAccId.setValidators(this.#accountIsChosen);
    this.#watch(merge(this.#userData.selectedBik$, controls.corrBankBik.valueChanges), () => this.setCorrBankRuAccId());
    if (this.#type === 'nalog') this.#watchTax();
    if (this.#is58NFZEnabled) this.process58NFZFields();

    const [stats = [], codes = [], grounds = [], periods = [], papers = []] = lists;
    this.#offer('stat', stats, ({ code, caption }) => `"${code}" - ${sentence(caption)}`);
    this.#offer('kbk', codes, ({ caption }) => sentence(caption));
    this.#offer('ground', grounds, ({ code, caption }) => `"${code}" - ${sentence(caption)}`);
    if (this.#type === 'nalog') this.#offer('tax1', periods);
    for (const name of ['gisGmpDoccode', 'factDoccode'] as const)
      this.#offer(name, papers, ({ description }) => sentence(description));

    if (client.inn) {
      controls.inn.setValue(client.inn);
      if (check58nFz(settings)) this.#field('inn')?.fakeDsbl.set(true);
    }
    this.#choose('stat', initStat[this.#type]);
    if (this.#type === 'nalog') this.#choose('ground', '0');
    if (this.#type === 'gis_gmp') this.prefillPassport(client);
  }

  /** The template as the form can take it: in the order of the fields, each choice before what it opens. */
  templateValues(template: PaymentPrefill, isQrTemplate: boolean): PaymentPrefill {
    const values: Record<string, unknown> = { ...template };
    // The treasury account can only be chosen once the bank has been looked up.
    this.#wantedAccount = { bik: values['corrBankBik'], id: String(values['corrBankRuAccId'] ?? '') };
    delete values['corrBankRuAccId'];
    if (!this.#is58NFZEnabled) return values;

    values['isThirdParty'] = isTruthy(values['is3rdPay']);
    if (values['isThirdParty']) {
      const type = parseInt(String(values['factId']), 10);
      const factId = type >= 1 && type <= 4 ? type : 1;
      values['factId'] = factId;
      if (isPerson(factId)) delete values['factKpp'];
      if (isQrTemplate) this.#field('isThirdParty')?.fakeDsbl.set(true);
    } else {
      for (const name of thirdPartyFieldsNames) delete values[name];
    }
    values['isFactCorr'] = this.#type === 'gis_gmp' && factCorrFieldsNames.some((name) => values[name]);
    return values;
  }

  /** The bank of a template's BIK may still be unknown, and with it whether it needs an account of the treasury. */
  async findBank(): Promise<void> {
    const { corrBankBik } = this.#form.controls;
    const { value } = corrBankBik;
    if (!value || this.#userData.selectedBik$.value?.bik === value) return;
    const isWanted = (): boolean => corrBankBik.value === value;
    await this.#userData.addAdditionalBikInfo(String(value), this.#field('corrBankBik'), isWanted);
  }

  /** Changes the body into what the bank takes. */
  clean(body: Record<string, unknown>): void {
    // The directory of banks may be out of reach: then the template's account still belongs to its BIK.
    const kept = this.#wantedAccount?.bik === body['corrBankBik'] ? this.#wantedAccount?.id : undefined;
    const id = this.#account()?.id ?? kept;
    if (id) body['corrBankRuAccId'] = id;
    else delete body['corrBankRuAccId'];
    for (const name of _58NFZFieldsNames) if (!String(body[name] ?? '').trim()) delete body[name];
    delete body['isThirdParty'];
    const own = body['corrFactPersonalAccNumber'];
    if (own) body['corrFactPersonalAccNumber'] = removeSpacesOrDots(String(own));
  }

  prefillPassport({ docName, docSer = '', docNum = '' }: ClientInfo): void {
    if (docName !== 'Паспорт гражданина РФ') return;
    this.#form.controls.gisGmpDoccode.setValue('01');
    this.#form.controls.gisGmpDocnum.setValue(docSer.trim() + docNum.trim());
  }

  /** The treasury has accounts of its own, and the payment needs one of them. */
  setCorrBankRuAccId(): void {
    const bank = this.#userData.selectedBik$.value;
    const isMeant = !!bank && bank.bik === this.#form.controls.corrBankBik.value;
    const treasury = isMeant && ['51', '52'].includes(bank.typeCode ?? '') ? bank : undefined;
    const accounts = getRecords(treasury?.['accounts'] as TreasuryAccount | TreasuryAccount[] | undefined);
    const wanted = accounts.length === 1 ? accounts[0] : accounts.find(({ id }) => id === this.#wantedAccount?.id);
    if (isMeant) this.#wantedAccount = undefined;
    if (treasury?.bik === this.#treasury?.bik) return;
    this.#treasury = treasury;
    this.currentBankRuAccounts.set(accounts);
    const field = this.#field('corrBankRuAccId');
    field?.options.set(accounts.map(({ number }) => ({ value: number })));
    field?.isHidden.set(!accounts.length);
    this.#form.controls.corrBankRuAccId.setValue(wanted?.number ?? null);
  }

  process58NFZFields(): void {
    const { controls } = this.#form;
    this.#show(thirdPartyFieldsNames, false);
    this.#watch(controls.isThirdParty.valueChanges.pipe(distinctUntilChanged()), (isThirdParty) => {
      this.#show(thirdPartyFieldsNames, !!isThirdParty);
      if (!isThirdParty) return;
      controls.factId.setValue(1);
      // The type may have been 1 before, and then nothing has changed.
      this.#field('factKpp')?.isHidden.set(true);
    });
    this.#watch(controls.factId.valueChanges.pipe(distinctUntilChanged()), (type) => this.#setPayer(Number(type)));

    for (const name of factCorrFieldsNames) controls[name].addValidators(Validators.required);
    controls.paymentIdKnpa.addValidators(Validators.required);
    this.#show([...factCorrFieldsNames, 'paymentIdKnpa'], false);
    if (this.#type !== 'gis_gmp') return;
    this.#watch(controls.isFactCorr.valueChanges, (on) => this.#show(factCorrFieldsNames, !!on));
    this.#watch(controls.stat.valueChanges.pipe(distinctUntilChanged()), (stat) => {
      const isEnforced = ['31', '33'].includes(String(stat));
      this.#show(['paymentIdKnpa'], isEnforced);
      controls.paymentIdKnpa.setValue(isEnforced ? '0' : '');
    });
  }

  /** A firm has a shorter INN, and people have no KPP. */
  #setPayer(type: number): void {
    const { factInn, factKpp } = this.#form.controls;
    this.#field('factInn')?.textMask.set(upTo(type === 2 ? 10 : 12));
    setRequired(factInn, !!type);
    factInn.setValue(null);
    this.#field('factKpp')?.isHidden.set(isPerson(type) || !type);
    setRequired(factKpp, type === 2);
    factKpp.setValue(isPerson(type) ? '0' : null);
  }

  #watchTax(): void {
    const { tax1, tax2, tax3 } = this.#form.controls;
    this.#watch(merge(tax1.valueChanges, tax2.valueChanges, tax3.valueChanges), () =>
      join(this.#form, 'fullTax', ['tax1', 'tax2', 'tax3'], '.'),
    );
    this.#watch(tax1.valueChanges.pipe(distinctUntilChanged()), (period) => this.changeTax(period));
  }

  /** "0" stands for no period at all. */
  changeTax(period: unknown): void {
    if (period === null || period === undefined) return;
    for (const name of ['tax2', 'tax3'] as const) {
      this.#field(name)?.isHidden.set(period === '0');
      if (period === '0') this.#form.controls[name].setValue('');
    }
  }

  #show(names: readonly RurControl[], on: boolean): void {
    for (const name of names) {
      this.#form.controls[name][on ? 'enable' : 'disable']();
      this.#field(name)?.isHidden.set(!on);
    }
  }

  #offer(name: RurControl, list: readonly DictionaryItem[], caption?: (item: DictionaryItem) => string): void {
    const options = list.map((item): PaymentFormOption => ({ value: item.code, caption: caption?.(item) }));
    this.#field(name)?.options.set(options);
  }

  #choose(name: RurControl, code: string | undefined): void {
    const options = (this.#field(name)?.options() ?? []) as readonly PaymentFormOption[];
    if (code && options.some(({ value }) => value === code)) this.#form.controls[name].setValue(code);
  }

  #field(name: RurControl): PaymentFormField | undefined {
    return this.#fields.find(({ controlName }) => controlName === name);
  }

  #watch<T>(changes: Observable<T>, react: (value: T) => void): void {
    changes.pipe(takeUntilDestroyed(this.#destroyRef)).subscribe(react);
  }
}

const setRequired = (control: AbstractControl, on: boolean): void =>
  control[on ? 'addValidators' : 'removeValidators'](Validators.required);

const isPerson = (payerType: number): boolean => payerType === 1 || payerType === 3;

const sentence = (text = ''): string => {
  const trimmed = text.trim();
  return trimmed.charAt(0).toUpperCase() + trimmed.slice(1);
};

export const is58NFZ = (type: CorrType, settings: readonly DocSetting[]): boolean =>
  isNalogOrGisTransfer(type) && check58nFz(settings);
