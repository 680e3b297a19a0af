/** A group of templates that the bank offers. */
export interface DcTemplateGroup {
  readonly code?: string;
  readonly caption?: string;
  /** Only the first group comes with its templates. */
  readonly items?: readonly DcTemplateType[];
}

export interface DcTemplateType {
  readonly kind: string;
  readonly title?: string;
}

export type DcAction = 'copy' | 'update' | 'delete';

/** A reference or application that the customer has ordered. */
export interface DcListItem {
  readonly id: string | number;
  /** That of its template. */
  readonly kind?: string;
  readonly title?: string;
  readonly docNumber?: string;
  /** "2027-03-05" */
  readonly docDate?: string;
  readonly createStamp?: string;
  readonly statusCaption?: string;
  readonly actions?: readonly string[];
}

export interface DcPeriod {
  readonly beginDate: Date;
  readonly endDate: Date;
}

/** What the page of the form is opened with: a template for a new document, or a document to copy or change. */
export interface DcFormState {
  readonly kind?: string;
  readonly title?: string;
  readonly docId?: string | number;
  readonly action?: 'copy' | 'update';
}
