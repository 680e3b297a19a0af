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
  readonly id: string;
  /** The kind of its template. */
  readonly kind?: string;
  readonly title?: string;
  readonly docNumber?: string;
  /** "2027-03-05" */
  readonly docDate?: string;
  readonly createStamp?: string;
  readonly statusCaption?: string;
  readonly actions?: string | readonly string[];
}

export interface DcPeriod {
  readonly beginDate: Date;
  readonly endDate: Date;
}

/** What the page of a group's templates is opened with. */
export interface DcGroupState {
  readonly code: string;
  readonly title?: string;
}

/** What the page of the form is opened with: a template for a new document, or a document to copy or change. */
export type DcFormState =
  | { readonly kind: string; readonly docId?: never; readonly action?: never }
  | {
      readonly kind: DcListItem['kind'];
      readonly docId: DcListItem['id'];
      readonly action: Exclude<DcAction, 'delete'>;
    };

/** What kind of value a field of a document holds. */
export type DcFieldType =
  | 'LOGICAL'
  | 'LONG'
  | 'NUMBER'
  | 'STRING'
  | 'DATE'
  | 'TIME'
  | 'DATETIME'
  | 'ATTACH'
  | 'VELTRANE_DIC'
  | 'CUSTOM_DIC_COMBOBOX'
  | 'ADDITIONAL_TEXT';

/** How a field with a dictionary is shown. */
export type DcComponentType = 'COMBOBOX' | 'CONTEXT' | 'RADIO' | 'TABBAR' | 'CAROUSEL';

export interface DcDictionaryItem {
  readonly code: string;
  readonly caption?: string;
  readonly description?: string;
  readonly imageUrl?: string;
}

export interface DcStoredFile {
  /** A number where the bank lists ids alone. */
  readonly id?: string | number;
  readonly name?: string;
  readonly fileName?: string;
}

export interface DcFieldProperties {
  readonly regexp?: string;
  /** One character for each place. */
  readonly mask?: string;
  /** What the signs of the mask stand for: "#:[0-9];A:[А-Я]". */
  readonly definitions?: string;
  readonly htmlText?: string;
  readonly fileAvailableExpansion?: string | readonly string[];
  readonly fileMaxSize?: string;
}

export interface DcField {
  readonly name: string;
  readonly caption?: string;
  readonly type?: DcFieldType;
  readonly componentType?: DcComponentType;
  readonly value?: unknown;
  readonly mandatory?: boolean;
  readonly visible?: boolean;
  readonly readonly?: boolean;
  readonly interactive?: boolean;
  readonly tooltip?: string;
  readonly order?: number;
  readonly orderInLine?: number;
  /** In percent of a line. */
  readonly width?: number;
  readonly dicItems?: readonly DcDictionaryItem[];
  readonly selectedItem?: DcDictionaryItem;
  /** Files that the bank has stored with the document. */
  readonly attach?: DcStoredFile | readonly DcStoredFile[];
  readonly properties?: DcFieldProperties;
}

export interface DcFieldGroup {
  readonly name: string;
  readonly index?: number;
  readonly order?: number;
  readonly visible?: boolean;
  /** How many copies there may be. */
  readonly maxCount?: number;
  readonly caption?: string;
  readonly description?: string;
  readonly fields?: readonly DcField[];
}

/** A new or a saved document, as the bank describes it. */
export interface DcDocument {
  readonly templateId: string;
  readonly title?: string;
  readonly fieldGroups?: readonly DcFieldGroup[];
}

export interface DcRequestField {
  readonly name: string;
  readonly value: unknown;
  readonly index?: number;
}

export interface DcDocumentRequest {
  readonly templateId: string;
  readonly fieldGroups: readonly { name: string; index: number; fields: readonly DcRequestField[] }[];
  /** A document that is saved again. */
  readonly id?: string;
}

export interface DcRecalcResult {
  readonly fieldGroups?: DcFieldGroup | readonly DcFieldGroup[];
  /** A problem that the customer should know of. */
  readonly absError?: string;
}

export interface DcCreateResult {
  readonly id: string;
  readonly docType: string;
  readonly docModule: string;
}

/** A picked file, and the field that it belongs to. */
export interface DcAttachmentUpload {
  readonly name: string;
  readonly file: Blob;
  readonly group: string;
  readonly index: number;
  readonly field: string;
}

/** Where a field searches at the bank. */
export interface DcSearchContext {
  readonly groupCode: string;
  readonly templateId: string;
  readonly fieldName: string;
}
