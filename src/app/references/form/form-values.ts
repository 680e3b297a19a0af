import { removeAllButNumbers } from '@app/core/utils/text';
import { getArray } from '@app/core/utils/values';
import type { AttachedFile, ComponentType, FieldConfig } from '@app/dynamic-forms/field-config.types';
import type { DcAttachmentUpload, DcRequestField } from '../dc.types';
import type { OpenField, OpenGroup } from './open-document';

/** Whether a field with a mask is sent as its digits. Texts and times go as they stand. */
const checkFieldType = (type: ComponentType): boolean => !['input', 'timePicker', 'dateTimePicker'].includes(type);

export const isEmpty = (value: unknown): boolean =>
  value === null || value === undefined || value === '' || (Array.isArray(value) && !value.length);

/** A field that searches holds the whole entry that was chosen. */
export const codeOf = (value: unknown): unknown =>
  value && typeof value === 'object' && 'value' in value ? value.value : value;

export function sentValue({ component, mask }: FieldConfig, held: unknown): unknown {
  const value = codeOf(held) ?? null;
  if (typeof value === 'boolean') return String(value);
  return value && mask.TextMask && checkFieldType(component.type) ? removeAllButNumbers(String(value)) : value;
}

export const takesFiles = ({ config }: OpenField): boolean => config.component.type === 'attachment';

export const isVisible = ({ config }: OpenField): boolean => !config.visual.hideBySetting();

/** Whether this change of a control clears its value, or takes one of its files out. */
export const takesOut = (before: unknown, now: unknown): boolean =>
  Array.isArray(before) ? before.some((file) => !getArray(now).includes(file)) : !isEmpty(before) && isEmpty(now);

/** What a field shows, to tell a change by: 500 and "500" look alike, and so do an untouched switch and "false". */
export function shownValue(field: OpenField): string {
  const value =
    isVisible(field) && !takesFiles(field) ? String(sentValue(field.config, field.control.value) ?? '') : '';
  return field.config.component.type === 'checkbox' && value !== 'true' ? '' : value;
}

/** Without files. A cleared value goes as null: the bank may keep the old value of a field that isn't named. */
export function parseFields(fields: readonly OpenField[]): DcRequestField[] {
  return fields
    .filter((field) => !takesFiles(field))
    .flatMap(({ definition, config, control, wasCleared, isAdded }) => {
      const value = sentValue(config, control.value);
      return value === null && !wasCleared && !isAdded ? [] : [{ name: definition.name, value }];
    });
}

const filesIn = ({ control }: OpenField): readonly AttachedFile[] => (control.value as AttachedFile[] | null) ?? [];

/** Files that the bank has stored stay with the document when their field names them. An empty list drops them. */
export function storedFiles(fields: readonly OpenField[]): DcRequestField[] {
  return fields.filter(takesFiles).flatMap((field) => {
    const files = filesIn(field);
    const ids = files.flatMap(({ file }) => (file instanceof Blob ? [] : [file.id]));
    const isNamed = ids.length || field.wasCleared || (field.isAdded && !files.length);
    if (!isNamed) return [];
    return [{ name: field.definition.name, value: ids.length === 1 ? ids[0] : ids }];
  });
}

export function pickedFiles({ name: group, index, fields }: OpenGroup): DcAttachmentUpload[] {
  return fields
    .filter((field) => takesFiles(field) && isVisible(field))
    .flatMap((field) =>
      filesIn(field).flatMap(({ name, file }) =>
        file instanceof Blob ? [{ group, index, field: field.definition.name, name, file }] : [],
      ),
    );
}
