import type { FieldConfig } from '@app/dynamic-forms/field-config.types';
import { translate } from '../../kit/translate';

/** The title, with a star if the field has validators. */
export const fieldTitle = ({ component, field }: FieldConfig): string =>
  translate(component.titlePrefix) + translate(component.title) + (field.validators.length ? '*' : '');

/** A compact field keeps its title for screen readers only. */
export const showsTitle = (config: FieldConfig): boolean =>
  !!fieldTitle(config) && !config.visual.cssClass().includes('no-description');
