export type TemplateStatus =
  | 'new'
  /** A regular payment. */
  | 'planed'
  /** Its last payment failed; it waits until the customer decides. */
  | 'error';

/** A payment that the customer keeps to make it again. Beside these it holds the fields of its payment form. */
export interface PaymentTemplate {
  id: string;
  name: string;
  docType: string;
  status: TemplateStatus;
  /** What went wrong, with the status "error". */
  errorMessage?: string;
  /** A number; the highest comes first. */
  orderNum?: string;
  /** A data address. */
  image?: string;
  /** The next payment of a plan. */
  nearestExecutionDate?: Date;
  [field: string]: unknown;
}

/** What a payment screen is opened with from a template. */
export interface TemplateState {
  template: PaymentTemplate;
  /** Set: the customer changes the template and pays nothing. */
  templateId?: string;
  type?: 'current' | 'another' | 'anotherBankAccount' | 'bankAccount' | 'bankCard' | 'phone';
}

export interface TemplateOrderItem {
  id: string;
  order: number;
}

/** A plan as the customer entered it. */
export interface PlanTemplateRequest {
  templateId: string;
  triggerType: string;
  /** "0" to "23". */
  hour: string;
  /** The day of the month, or of the week. */
  day?: string | number;
  /** The month of the quarter. */
  month?: string | number;
  /** "YYYY-MM-DD"; of a plan for one time its day. */
  endDate?: string;
}

/** A plan as the bank keeps it, to enter it anew. */
export interface PlanTemplate {
  templateId?: string;
  triggerType?: string;
  month?: string;
  day?: string;
  hour?: string;
  /** Both "YYYY-MM-DD". */
  beginDate?: string;
  endDate?: string;
  notifyCount?: string;
  notifyType?: string;
}

export interface CancelPlanResult {
  result: boolean;
  errorText?: string;
}

/** What the page "favourites/created" is opened with. */
export interface TemplateCreatedState {
  id?: string;
  templateName?: string;
  docType?: string;
  /** Handed on to the page of the regular payment. */
  continue?: string;
  /** After a regular payment was planned. */
  planMode?: boolean;
  nearestExecutionDate?: Date;
}
