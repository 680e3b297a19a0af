import { signal } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { pairwise, startWith } from 'rxjs';
import { getArray, isSameCode } from '@app/core/utils/values';
import type { DynamicFormService } from '@app/dynamic-forms/dynamic-form.service';
import type { FieldConfig, FieldGroup } from '@app/dynamic-forms/field-config.types';
import type { DcService } from '../dc.service';
import type {
  DcAttachmentUpload,
  DcDocument,
  DcDocumentRequest,
  DcField,
  DcFieldGroup,
  DcRecalcResult,
  DcRequestField,
} from '../dc.types';
import { createFormConfig, heldValue, showItems, sortedFields } from './form-config';
import {
  codeOf,
  isEmpty,
  isVisible,
  parseFields,
  pickedFiles,
  sentValue,
  shownValue,
  storedFiles,
  takesFiles,
  takesOut,
} from './form-values';

export interface OpenField {
  /** The bank's latest description of the field, with the value that came with it. */
  definition: DcField;
  readonly config: FieldConfig;
  readonly control: AbstractControl<unknown>;
  /** The bank may hold a value or a file of it that the page no longer shows. */
  wasCleared: boolean;
  /** It stands in a block that the customer has added, and is named also while it is empty. */
  isAdded?: boolean;
}

/** A block on the page. */
export interface OpenGroup extends FieldGroup {
  readonly heading?: string;
  readonly maxCount?: number;
  readonly fields: readonly OpenField[];
}

/** A recalculation request, and the function that applies its answer. */
export interface Checking {
  readonly request: DcDocumentRequest;
  readonly apply: (answer: DcRecalcResult | null) => void;
}

/** The document that the customer fills in: its blocks and their copies, and what of it goes to the bank. */
export class OpenDocument {
  readonly #document: DcDocument;
  readonly #service: Pick<DcService, 'createContextFunction'>;
  readonly #dfs: DynamicFormService;
  readonly #forms = signal<readonly OpenGroup[]>([]);
  /** The names of blocks of which a copy has gone. */
  readonly #shortened = new Set<string>();

  readonly forms = this.#forms.asReadonly();
  /** The values as they came: what the bank has worked the form out for. */
  readonly delivered: DcDocumentRequest;

  constructor(document: DcDocument, service: Pick<DcService, 'createContextFunction'>, dfs: DynamicFormService) {
    this.#document = document;
    this.#service = service;
    this.#dfs = dfs;
    const groups = getArray(document.fieldGroups)
      .map((group) => ({ ...group, index: group.index ?? 0, fields: sortedFields(group.fields) }))
      .sort((one, other) => (one.order ?? 0) - (other.order ?? 0) || one.index - other.index);
    this.#forms.set(groups.map((group) => this.#open(group)));
    this.delivered = this.checking().request;
    for (const { fields } of this.forms()) fields.forEach(dropUnlistedChoice);
  }

  /** Under the last copy of a block, as long as there may be more and it has a field to show. */
  addMoreDisplay({ name, index, fields }: OpenGroup): boolean {
    const copies = this.#copiesOf(name);
    return hasRoom(copies) && index === lastIndexOfForm(copies) && fields.some(isVisible);
  }

  /**
   * The copy looks as the block does now, but starts without its values and files: its tabs and pictures with what the
   * bank has proposed.
   */
  addMore({ name, visible, fields }: OpenGroup): void {
    const copies = this.#copiesOf(name);
    if (!hasRoom(copies)) return;
    const definitions = fields.map(({ definition, config: { tabs, carousel } }) => {
      const selectedItem = tabs.selectedItem ?? carousel.selectedItem;
      return { ...definition, value: undefined, selectedItem, attach: undefined };
    });
    const index = lastIndexOfForm(copies) + 1;
    const copy = this.#open({ name, index, visible: visible(), fields: definitions });
    for (const field of copy.fields) field.isAdded = true;
    if (this.#shortened.has(name)) takePlace(copy, index);
    this.#forms.update((groups) => groups.toSpliced(groups.findLastIndex((one) => one.name === name) + 1, 0, copy));
  }

  removeForm(group: OpenGroup): void {
    this.#forms.update((groups) => groups.filter((one) => one !== group));
    this.#shortened.add(group.name);
    this.#copiesOf(group.name).forEach((one, index) => {
      if (one.index !== index) takePlace(one, index);
    });
  }

  /** Whether the document can be sent. From now on the fields show what is wrong with them. */
  validate(): boolean {
    for (const { fields, formGroup } of this.forms()) {
      for (const { control } of fields) control.updateValueAndValidity();
      formGroup.markAllAsTouched();
    }
    return this.forms().every(({ formGroup }) => !formGroup.invalid);
  }

  /** Whether the page shows a value that the bank works out, such as a price: the customer can't enter it. */
  hasWorkedOut(): boolean {
    return this.forms().some(({ fields }) =>
      fields.some((field) => isVisible(field) && field.definition.readonly && holdsValue(field)),
    );
  }

  /** Notes what the page shows now. The returned function finds the first visible field that has changed since. */
  watchShown(): () => OpenField | undefined {
    const fields = this.forms().flatMap((group) => group.fields);
    const before = fields.map(shownValue);
    return () => fields.find((field, place) => isVisible(field) && shownValue(field) !== before[place]);
  }

  /** The request with what the page shows. Picked files are uploaded after the creation. */
  order(): { request: DcDocumentRequest; uploads: DcAttachmentUpload[] } {
    const request = this.#request(({ fields }) => {
      const shown = fields.filter(isVisible);
      return [...parseFields(shown), ...storedFiles(shown)];
    });
    return { request, uploads: this.forms().flatMap(pickedFiles) };
  }

  /** The recalculation request has the hidden values, too: the bank may need them. */
  checking(): Checking {
    const asked = this.forms().map((group) => ({
      group,
      index: group.index,
      values: group.fields.map(({ control }) => control.value),
    }));
    return {
      request: this.#request(({ fields, index }) => parseFields(fields).map((field) => ({ ...field, index }))),
      apply: (answer) => {
        for (const told of getArray(answer?.fieldGroups)) {
          const own = asked.find(({ group, index }) => group.name === told.name && index === (told.index ?? 0));
          if (own) this.#updateGroup(own.group, told, own.values);
        }
      },
    };
  }

  #updateGroup({ visible, fields }: OpenGroup, told: DcFieldGroup, asked: readonly unknown[]): void {
    visible.set(told.visible ?? visible());
    fields.forEach((field, place) => {
      const news = getArray(told.fields).find(({ name }) => name === field.definition.name);
      if (!news) return;
      // What was entered since the bank was asked stays.
      if (field.control.value === asked[place]) takeValue(field, news.value);
      takeFlags(field, news);
      if (news.dicItems) this.#takeItems(field, news);
      dropUnlistedChoice(field);
      field.control.updateValueAndValidity();
    });
  }

  #takeItems(field: OpenField, { dicItems }: DcField): void {
    const { definition, config, control } = field;
    const value = codeOf(control.value);
    // The new list may lack a choice that stays, and the page needs its caption.
    const known = [...getArray(definition.dicItems), ...getArray(definition.selectedItem)];
    const selectedItem = known.find(({ code }) => isSameCode(code, value));
    field.definition = { ...definition, dicItems, selectedItem };
    showItems(config, { ...field.definition, value }, this.#dfs);
  }

  #request(fieldsOf: (group: OpenGroup) => DcRequestField[]): DcDocumentRequest {
    return {
      templateId: this.#document.templateId,
      fieldGroups: this.forms().map((group) => ({ name: group.name, fields: fieldsOf(group), index: group.index })),
    };
  }

  #copiesOf(name: string): OpenGroup[] {
    return this.forms().filter((group) => group.name === name);
  }

  #open({ name, index = 0, visible, maxCount, caption, description, fields = [] }: DcFieldGroup): OpenGroup {
    const context = { groupCode: name, templateId: this.#document.templateId };
    const config = createFormConfig(fields, {
      dfs: this.#dfs,
      search: (fieldName) => this.#service.createContextFunction({ ...context, fieldName }),
    });
    const formGroup = this.#dfs.generateFormGroup(config);
    const opened = fields.flatMap((definition, place) => {
      const [own, control] = [config[place], formGroup.controls[definition.name]];
      return own && control ? openField(definition, own, control) : [];
    });
    const heading = caption || description;
    return { name, index, maxCount, config, formGroup, heading, visible: signal(!!visible), fields: opened };
  }
}

function openField(definition: DcField, config: FieldConfig, control: OpenField['control']): OpenField {
  const field = { definition, config, control, wasCleared: false };
  control.valueChanges.pipe(startWith(control.value), pairwise()).subscribe(([before, now]) => {
    field.wasCleared ||= takesOut(before, now);
  });
  return field;
}

/**
 * Empties a choice that is no longer offered, such as a closed account. One that the customer could not make anew
 * stays, and so does what a search has found.
 */
function dropUnlistedChoice(field: OpenField): void {
  const { definition, config, control } = field;
  if (!isVisible(field) || definition.readonly || config.select.filterFunction) return;
  if (isOutOfList(field)) control.setValue(null);
}

const holdsValue = (field: OpenField): boolean => !takesFiles(field) && field.config.component.type !== 'infoMessage';

const choices = new Set(['select', 'autocomplete', 'radioGroup', 'tabBar', 'carousel']);

/** The field holds a choice that the bank's list for it lacks. */
function isOutOfList({ definition: { dicItems }, config, control }: OpenField): boolean {
  if (!dicItems || !choices.has(config.component.type) || isEmpty(control.value)) return false;
  return !getArray(dicItems).some(({ code }) => isSameCode(code, codeOf(control.value)));
}

/** A limit that can't be read is none. */
const hasRoom = (copies: readonly OpenGroup[]): boolean =>
  !(copies.length >= (copies.find(({ index }) => !index)?.maxCount ?? Infinity));

/** The bank may hold the values of another block that stood there. */
function takePlace(group: OpenGroup, index: number): void {
  group.index = index;
  for (const field of group.fields) field.wasCleared = true;
}

const lastIndexOfForm = (copies: readonly OpenGroup[]): number => Math.max(...copies.map(({ index }) => index));

/** A value that only repeats what was sent leaves the entry as it is. */
function takeValue(field: OpenField, value: unknown): void {
  const { definition, config, control } = field;
  if (isEmpty(value) || takesFiles(field) || isSameCode(value, sentValue(config, control.value))) return;
  control.setValue(heldValue({ ...definition, value }));
}

function takeFlags(field: OpenField, news: DcField): void {
  const { visible, readonly, mandatory } = { ...field.definition, ...news };
  field.definition = { ...field.definition, visible, readonly, mandatory };
  const { visual } = field.config;
  visual.hideBySetting.set(!visible);
  visual.visualDisabled.set(!!readonly);
  visual.mandatory.set(!!mandatory);
}
