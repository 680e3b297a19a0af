import { Injectable, inject, signal } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import { BehaviorSubject } from 'rxjs';
import { ApiService } from '@app/core/api/api.service';
import { customerLeft, isSilent } from '@app/core/api/silent-errors';
import type { ConfirmService } from '@app/core/confirm/confirm.service';
import type { ConfirmAnswer, ConfirmOptions, ConfirmResult, ConfirmSettings } from '@app/core/confirm/confirm.types';
import { CustomerCache } from '@app/core/customer/customer-cache';
import { CustomerSession } from '@app/core/customer/customer-session';
import { UserDataService } from '@app/core/customer/user-data.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { ServerSettingKey } from '@app/core/settings/server-setting-keys';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { readDay, readStamp } from '@app/core/utils/dates';
import { isAnswer } from '@app/core/utils/errors';
import { query } from '@app/core/utils/query';
import { getRecords, isPresent, isTruthy, withTexts } from '@app/core/utils/values';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import type { PaymentFormField } from './payment-form.types';
import type { DocumentFlow } from './shared/document-flow';
import { favouriteKind } from './shared/favourite-kinds';
import type {
  CancelPlanResult,
  PaymentTemplate,
  PlanTemplate,
  PlanTemplateRequest,
  TemplateOrderItem,
  TemplateState,
  TemplateStatus,
} from './templates.types';

/** A plan as the bank tells it. */
interface PlanInfo {
  planed?: string;
  nearest_execution_date?: string;
  template_id?: string;
  trigger_type?: string;
  month?: string;
  day?: string;
  hour?: string;
  begin_date?: string;
  end_date?: string;
  notify_count?: string;
  notify_type?: string;
}

interface PlanAnswer {
  docId?: string;
  confirmData?: ConfirmSettings;
}

const path = 'rest/personal/template';

/** What the payment screens call the ways of a transfer. */
const directions: Partial<Record<string, TemplateState['type']>> = {
  1: 'anotherBankAccount',
  2: 'bankAccount',
  3: 'bankCard',
  4: 'phone',
};

/** The payments that the customer keeps to make them again, by hand or regularly. */
@Injectable({ providedIn: 'root' })
export class TemplatesService {
  readonly #api = inject(ApiService);
  readonly #alerts = inject(AlertsService);
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #session = inject(CustomerSession);
  readonly #settings = inject(ServerSettingsService);
  readonly #userData = inject(UserDataService);
  readonly #list = new CustomerCache<readonly PaymentTemplate[]>();

  /** The number of templates on one page of the favourites. */
  readonly pageSize = 15;

  /** Nothing before the first load, null after the sign-out. A change of any template gives a new list. */
  readonly templates$ = new BehaviorSubject<readonly PaymentTemplate[] | null | undefined>(undefined);

  /**
   * The number of changes that the list may lack: their answer was lost, or the list could not be loaded afterwards.
   * While there are any, who shows the list loads it.
   */
  readonly unclearChanges = signal(0);

  #opening = {};

  constructor() {
    this.#session.ended$.subscribe(() => this.clearAll());
  }

  getTemplates(force = false): Promise<readonly PaymentTemplate[]> {
    const load = async (): Promise<PaymentTemplate[]> => {
      const answer = await this.#api.get<{ templateWithImage?: PaymentTemplate | PaymentTemplate[] } | null>(
        `${path}/list/with_images?${query({ with_plan: true })}`,
      );
      return sorted(getRecords(answer?.templateWithImage).map(prepared));
    };
    return this.#list.get('', load, force);
  }

  async loadTemplates(force = this.unclearChanges() > 0): Promise<readonly PaymentTemplate[]> {
    const unclear = this.unclearChanges();
    const loaded = await this.getTemplates(force);
    // A change made during the request is newer than the answer, and the answer may lack one that became unclear.
    const list = this.#list.peek('') ?? loaded;
    if (list === loaded && this.unclearChanges() === unclear) this.unclearChanges.set(0);
    this.templates$.next(list);
    return list;
  }

  /** With the event of a pull-to-refresh, which ends with the load. */
  async refreshTemplates(event?: Event): Promise<readonly PaymentTemplate[]> {
    try {
      return await this.loadTemplates(true);
    } catch (error) {
      this.#noteUnclear();
      throw error;
    } finally {
      (event?.target as { complete?: () => void } | null | undefined)?.complete?.();
    }
  }

  async getTemplateById(id: string): Promise<PaymentTemplate> {
    return withTexts(await this.#api.get<PaymentTemplate>(`${path}/get_by_id?${query({ template_id: id })}`));
  }

  /** Whether it is gone. When the bank's answer is lost, its list tells. */
  async deleteTemplateById(id: string): Promise<boolean> {
    try {
      await this.#api.post(`${path}/delete?${query({ template_id: id })}`, {});
    } catch (error) {
      if (isAnswer(error) || isSilent(error)) return false;
      const list = await this.refreshTemplates().catch(() => undefined);
      return !!list && !list.some((template) => same(template, id));
    }
    this.#change((list) => list.filter((template) => !same(template, id)));
    return true;
  }

  async modifyTemplate(body: { id: string; name: string }): Promise<unknown> {
    const answer = await this.#changeAtBank(`${path}/modify`, body);
    this.#update(body.id, { name: body.name });
    return answer;
  }

  async reorderTemplates(orders: readonly TemplateOrderItem[]): Promise<void> {
    await this.#changeAtBank(`rest/personal/update_order?${query({ type: 'template' })}`, { orders });
    this.#change((list) =>
      sorted(
        list.map((template) => {
          const place = orders.find(({ id }) => same(template, id));
          return place ? { ...template, orderNum: String(place.order) } : template;
        }),
      ),
    );
  }

  /** Keeps a finished document as a template. The list is the caller's to refresh. */
  createTemplateById(documentId: string, name: string): Promise<{ id?: string; errorText?: string } | null> {
    const params = query({ document_id: documentId, use_default_image: true });
    return this.#api.post(`${path}/create_by_id?${params}`, { name });
  }

  /** Opens the screen that pays the template, in edit mode the one that changes it. Tells the customer why it can't. */
  async goMakePaymentOnTemplate({ id, docType }: PaymentTemplate, editMode = false): Promise<void> {
    const kind = favouriteKind(docType);
    if (!kind) return this.#alerts.showErrorAlert('Шаблон не поддерживается мобильным приложением');
    const opening = (this.#opening = {});
    const from = this.#navigation.current();
    const isWanted = (): boolean => opening === this.#opening && from === this.#navigation.current();
    try {
      const template = await this.#loader.during(this.#loadAllowed(id, kind.switch));
      if (!isWanted()) return;
      const state: TemplateState = { template, templateId: editMode ? id : undefined, type: paymentTypeOf(template) };
      if (this.#isToHimself(template)) await this.#navigation.forward('selffree', { ...state, type: 'another' });
      else await this.#navigation.forward(kind.route, state);
    } catch (error) {
      if (isWanted()) await this.#alerts.showFailure(error);
    }
  }

  /** The template's values go into the controls of the same names. */
  fillFormFromTemplate(
    template: Readonly<Record<string, unknown>>,
    form: FormGroup,
    fields: readonly PaymentFormField[],
  ): void {
    for (const field of fields) {
      const { controlName = '' } = field;
      const value = template[controlName];
      const control = form.get(controlName);
      if (!control || !isPresent(value)) continue;
      control.setValue(value);
      // In red it is found: the bank may have hidden a part of a number.
      if (control.invalid) control.markAsTouched();
      if (controlName === 'corrBankBik') {
        void this.#userData.addAdditionalBikInfo(String(value), field, () => control.value === value);
      }
    }
  }

  /**
   * Orders a regular payment through the screen's flow, which has it confirmed. Fails like its `runOrFail`. Afterwards
   * `templates$` shows the template with its plan, if the bank could schedule one. A plan that has failed is ended just
   * before: until then the customer may still change his mind.
   */
  async savePlanTemplate(request: PlanTemplateRequest, flow: DocumentFlow, restart = false): Promise<true> {
    const { templateId } = request;
    const saving = flow.runOrFail({
      request,
      // A plan is no document. Its order is the request for its code: each tap sends it anew, and it may need no code.
      create: async () => {
        await this.#endFailedPlan(templateId);
        return { id: templateId, docType: 'plan' };
      },
      confirmBy: (_, options, codes) => this.#orderPlan(restart ? { ...request, restart } : request, options, codes),
      isTaken: async () => isPlanOf(request, await this.infoPlanTemplate(templateId)),
      finish: () => this.#showPlan(templateId),
    });
    await saving.catch((error: unknown) => {
      if (flow.mayBeDone()) this.#noteUnclear();
      throw error;
    });
    return true;
  }

  async cancelPlanTemplate(id: string): Promise<CancelPlanResult> {
    try {
      const answer = await this.#api.post<{ result?: unknown; errorMessage?: string } | null>(
        `${path}/plan/cancel?${query({ template_id: id })}`,
        {},
      );
      const result = isTruthy(answer?.result);
      if (result) this.changeTemplateStatus(id, 'new');
      return { result, errorText: answer?.errorMessage };
    } catch (error) {
      if (isAnswer(error) || isSilent(error)) throw error;
      // The answer is lost, so the list has to show whether the plan was saved: the customer relies on its payments.
      const list = await this.refreshTemplates().catch(() => []);
      if (list.find((template) => same(template, id))?.status !== 'new') throw error;
      return { result: true };
    }
  }

  /** The plan whose last payment failed, so that the customer can enter it anew. It stands until he saves. */
  async resumePlanTemplateWithError(id: string): Promise<PlanTemplate> {
    const plan = await this.infoPlanTemplate(id);
    return {
      templateId: plan.template_id,
      triggerType: plan.trigger_type,
      month: plan.month,
      day: plan.day,
      hour: plan.hour,
      beginDate: readDay(plan.begin_date),
      endDate: readDay(plan.end_date),
      notifyCount: plan.notify_count,
      notifyType: plan.notify_type,
    };
  }

  async infoPlanTemplate(id: string): Promise<PlanInfo> {
    return (await this.#api.get<PlanInfo | null>(`${path}/plan/get_by_id?${query({ template_id: id })}`)) ?? {};
  }

  changeTemplateStatus(id: string, status: TemplateStatus): void {
    this.#update(id, { status });
  }

  clearAll(): void {
    this.#opening = {};
    this.#list.drop();
    this.unclearChanges.set(0);
    this.templates$.next(null);
  }

  /** Whether the bank has made a change becomes unclear when it doesn't answer. */
  async #changeAtBank(uri: string, body: object): Promise<unknown> {
    try {
      return await this.#api.post(uri, body);
    } catch (error) {
      if (!isAnswer(error) && !isSilent(error)) this.#noteUnclear();
      throw error;
    }
  }

  #noteUnclear(): void {
    // After the sign-out there is no list.
    if (this.templates$.value) this.unclearChanges.update((count) => count + 1);
  }

  async #endFailedPlan(id: string): Promise<void> {
    if (this.#list.peek('')?.find((template) => same(template, id))?.status !== 'error') return;
    const cancelled = await this.cancelPlanTemplate(id);
    if (!cancelled.result) throw cancelled;
  }

  async #loadAllowed(id: string, switchName: ServerSettingKey<'SERVICES/FL'>): Promise<PaymentTemplate> {
    const template = await this.getTemplateById(id);
    const isOn = await this.#settings.isEnabledSetting('SERVICES/FL', switchName);
    if (!isOn) throw { errorText: 'Сервис недоступен.' };
    return template;
  }

  /** Rubles to the customer's own account in another bank. */
  #isToHimself({ docType, corrType, corrDirection, corrInn }: PaymentTemplate): boolean {
    return (
      docType === 'doc_pay_transfer_rur' &&
      corrType === 'FL' &&
      String(corrDirection) === '1' &&
      this.#userData.checkClientInfoInn(String(corrInn))
    );
  }

  async #orderPlan(
    body: object,
    { left, notConfirmed }: ConfirmOptions,
    codes: ConfirmService,
  ): Promise<ConfirmResult> {
    const answer = await this.#api.post<PlanAnswer | null>(`${path}/plan/request/v2`, body);
    const { docId = 'none', confirmData } = answer ?? {};
    if (!confirmData) throw answer;
    const { type } = confirmData;
    if (type !== 'NOTIFY' && type !== 'NONE') throw { errorText: `Тип подтверждения не поддерживается (${type})` };
    if (type === 'NONE') return { type, result: 'success' };
    notConfirmed?.();
    left?.throwIfAborted();
    const check = async (code: string): Promise<ConfirmAnswer> => {
      const params = query({ docId, type, result: code });
      const answer = await this.#api.post<{ confirmResult?: ConfirmAnswer } | null>(
        `${path}/plan/confirm?${params}`,
        {},
      );
      return answer?.confirmResult ?? {};
    };
    await codes.enterCode(check, confirmData, { left });
    return { type, result: 'success' };
  }

  /** The plan screen waits for this new list, so it comes even when the bank does not tell about the plan. */
  async #showPlan(id: string): Promise<void> {
    let plan: PlanInfo = { planed: 'true' };
    try {
      plan = await this.#session.own(this.infoPlanTemplate(id));
      if (!this.#list.peek('')?.some((template) => same(template, id))) await this.getTemplates(true);
    } catch (error) {
      if (error === customerLeft) return;
      this.#noteUnclear();
    }
    const status = isTruthy(plan.planed) ? 'planed' : 'new';
    this.#update(id, { status, nearestExecutionDate: readStamp(plan.nearest_execution_date) });
  }

  #update(id: string, changes: Partial<PaymentTemplate>): void {
    this.#change((list) => list.map((template) => (same(template, id) ? { ...template, ...changes } : template)));
  }

  #change(change: (list: readonly PaymentTemplate[]) => readonly PaymentTemplate[]): void {
    const list = this.#list.peek('');
    if (!list) return;
    this.#list.set('', change(list));
    this.templates$.next(this.#list.peek(''));
  }
}

/** Whether the bank's plan is the one that was ordered, and not an earlier one. */
function isPlanOf({ triggerType, hour, day, month, endDate }: PlanTemplateRequest, plan: PlanInfo): boolean {
  const pairs = [
    [triggerType, plan.trigger_type],
    [hour, plan.hour],
    [day, plan.day],
    [month, plan.month],
    [endDate, readDay(plan.end_date)],
  ];
  return isTruthy(plan.planed) && pairs.every(([ordered, kept]) => String(ordered ?? '') === String(kept ?? ''));
}

const same = (template: PaymentTemplate, id: string): boolean => template.id === id;

const sorted = (list: readonly PaymentTemplate[]): PaymentTemplate[] =>
  list.toSorted((one, other) => Number(other.orderNum ?? 0) - Number(one.orderNum ?? 0));

function prepared(template: PaymentTemplate): PaymentTemplate {
  const { image } = template;
  const status = template.status?.toLowerCase();
  const { nearest_execution_date: next } = (template['planInfo'] ?? {}) as PlanInfo;
  return {
    ...template,
    name: withTexts(template).name ?? '',
    // Anything else says nothing of a regular payment.
    status: status === 'planed' || status === 'error' ? status : 'new',
    image: image && `data:image/png;base64,${image}`,
    nearestExecutionDate: status === 'planed' ? readStamp(next) : undefined,
  };
}

const paymentTypeOf = ({ docType, corrDirection }: PaymentTemplate): TemplateState['type'] =>
  docType === 'doc_pay_selffree' ? 'current' : directions[String(corrDirection)];
