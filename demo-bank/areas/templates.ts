import { Refusal, type Area, type Confirmation } from '../core/area.ts';
import type { Customer, Template } from '../core/customer.ts';
import { isoDay } from '../core/days.ts';
import { some } from '../core/lists.ts';

/** The day of the next payment of a plan. */
function next({ trigger_type: trigger, day, month, end_date: end }: Record<string, string>, today: Date): string {
  if (trigger === 'onetime') return end;
  const date = new Date(today.getFullYear(), today.getMonth(), today.getDate() + 1);
  const due = () => {
    if (trigger === 'week') return date.getDay() === Number(day) % 7;
    if (trigger === 'quarter' && date.getMonth() % 3 !== (Number(month || 1) - 1) % 3) return false;
    const last = new Date(date.getFullYear(), date.getMonth() + 1, 0).getDate();
    return trigger === 'day' || date.getDate() === Math.min(Number(day || 1), last);
  };
  while (!due()) date.setDate(date.getDate() + 1);
  return isoDay(date);
}

/** Templates and regular payments. */
export const templates: Area = (bank) => {
  /** Plans that wait for their SMS code. */
  const waiting = new Map<string, { confirmation: Confirmation; start: () => void }>();
  let lastId = 900;

  const planInfo = ({ id, status, plan }: Template) =>
    plan && {
      template_id: id,
      planed: String(status === 'planed'),
      nearest_execution_date: `${next(plan, bank.now())}T${plan['hour'].padStart(2, '0')}:00:00`,
      notify_count: '1',
      notify_type: 'push',
      ...plan,
    };
  const record = (template: Template) => {
    const { id, name, docType, status, errorMessage, orderNum, image, body } = template;
    const planned = status === 'planed' && { planInfo: planInfo(template) };
    // The consent of a favourite is a text, that of a payment a switch.
    const kept = 'agreeRules' in body ? { ...body, agreeRules: String(body.agreeRules) } : body;
    return { ...kept, id, name, docType, status, errorMessage, orderNum: String(orderNum), image, ...planned };
  };

  /** The setting "TEMPLATES/MORE" gives the second customer that many further favourites. */
  const more = (customer: Customer) => {
    const wanted = customer.login === 'second' ? Number(bank.given['TEMPLATES/MORE'] ?? 0) : 0;
    const made = customer.templates.filter(({ id }) => id.startsWith('more')).length;
    for (let number = made + 1; number <= wanted; number++) {
      const body = { accId: '2001', corrAccId: '2010', payAmount: `${number}00.00`, amount: `${number}00.00` };
      const template = { id: `more${number}`, name: `Перевод ${number}`, docType: 'doc_pay_selffree', body };
      customer.templates.push({ ...template, status: 'new', orderNum: -number });
    }
  };
  bank.get('rest/personal/template/list/with_images', ({ customer }) => {
    more(customer);
    return { templateWithImage: some(customer.templates.map(record)) };
  });
  bank.get('rest/personal/template/get_by_id', ({ customer, query }) =>
    record(customer.template(query['template_id'])),
  );

  bank.post('rest/personal/template/create_by_id', ({ customer, query, body }) => {
    const document = bank.find(query['document_id'], customer);
    const id = String(++lastId);
    const orderNum = Math.max(-1, ...customer.templates.map((template) => template.orderNum)) + 1;
    customer.templates.push({
      id,
      orderNum,
      name: body().name,
      docType: document.docType,
      status: 'new',
      body: bank.fields(document),
    });
    return { id };
  });
  bank.post('rest/personal/template/modify', ({ customer, body }) => {
    const { id, name } = body();
    customer.template(id).name = name;
    return {};
  });
  bank.post('rest/personal/template/delete', ({ customer, query }) => {
    customer.templates.splice(customer.templates.indexOf(customer.template(query['template_id'])), 1);
    return {};
  });
  bank.post('rest/personal/update_order', ({ customer, body }) => {
    const { orders } = body<{ orders: { id: string; order: number }[] }>();
    for (const { id, order } of orders) customer.template(id).orderNum = order;
    return {};
  });

  bank.post('rest/personal/template/plan/request/v2', ({ customer, body }) => {
    const { templateId, triggerType, hour, day, month, endDate } = body();
    const template = customer.template(templateId);
    const { accId } = template.body as { accId: string };
    if (!customer.products.some(({ id, status }) => id === accId && status === 'new')) {
      throw new Refusal('С этого счёта платить нельзя. Выберите другой в реквизитах шаблона');
    }
    const plan = { trigger_type: triggerType, hour, day, month, begin_date: isoDay(bank.now()), end_date: endDate };
    // A one-time plan for a moment in the past is accepted, but never runs.
    const isOver = triggerType === 'onetime' && new Date(`${endDate}T${hour.padStart(2, '0')}:00`) < bank.now();
    const status = isOver ? 'new' : 'planed';
    const start = () => Object.assign(template, { plan, status, errorMessage: undefined });
    const confirmation = bank.confirmation(customer.person.phone, `регулярный платёж «${template.name}»`);
    if (confirmation.data.type === 'NONE') start();
    else waiting.set(confirmation.id, { confirmation, start });
    return { docId: confirmation.id, confirmData: confirmation.data };
  });
  bank.post('rest/personal/template/plan/confirm', ({ query }) => {
    const plan = waiting.get(query['docId']);
    if (!plan) throw new Refusal('Подтверждение не начато');
    const confirmResult = plan.confirmation.check(query['result']);
    if (confirmResult.success === 'true') plan.start();
    return { confirmResult };
  });
  bank.get('rest/personal/template/plan/get_by_id', ({ customer, query }) =>
    planInfo(customer.template(query['template_id'])),
  );
  bank.post('rest/personal/template/plan/cancel', ({ customer, query }) => {
    Object.assign(customer.template(query['template_id']), { status: 'new', plan: undefined, errorMessage: undefined });
    return { result: 'true' };
  });
};
