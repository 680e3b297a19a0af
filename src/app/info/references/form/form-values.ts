import { removeAllButNumbers } from '@app/core/utils/text';
import type { AttachedFile, FieldConfig, FieldGroup } from '@app/dynamic-forms/field-config.types';
import type { DcAttachmentUpload, DcRequestField } from '../../dc.types';

const typed = new Set(['input', 'timePicker', 'dateTimePicker']);

function sentValue({ component, mask }: FieldConfig, value: unknown): unknown {
  if (value && typeof value === 'object' && 'value' in value) return value.value;
  if (mask.TextMask && !typed.has(component.type)) return value && removeAllButNumbers(String(value));
  return typeof value === 'boolean' ? String(value) : value;
}

const holdsValue = ({ component: { type } }: FieldConfig): boolean => type !== 'attachment' && type !== 'infoMessage';

/** The values of a block as the bank takes them. */
export function parseFields({ config, formGroup }: FieldGroup, index?: number): DcRequestField[] {
  return config.flatMap((field) => {
    const { name } = field.field;
    const value: unknown = formGroup.controls[name]?.value;
    if (!holdsValue(field) || field.visual.hideBySetting() || value === undefined) return [];
    return [{ name, value: sentValue(field, value), ...(index !== undefined && { index }) }];
  });
}

/** Files stored with the document are named by their ids; those just picked go up later. */
export function attachmentsOf({ name: group, index, config, formGroup }: FieldGroup) {
  const fields: DcRequestField[] = [];
  const uploads: DcAttachmentUpload[] = [];
  for (const { component, field, visual } of config) {
    if (component.type !== 'attachment' || visual.hideBySetting()) continue;
    const files = (formGroup.controls[field.name]?.value as readonly AttachedFile[] | null | undefined) ?? [];
    const ids = files.flatMap(({ file }) => (file instanceof File ? [] : [file.id]));
    if (ids.length) fields.push({ name: field.name, value: ids.length > 1 ? ids : ids[0] });
    for (const { name, file } of files) {
      if (file instanceof File) uploads.push({ group, index, field: field.name, name, file });
    }
  }
  return { fields, uploads };
}
