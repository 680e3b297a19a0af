import { Component, input, output } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import type { AgreeSettings, DocSetting } from '@app/documents/documents.types';

/** The agreement to the bank's rules: a box that must be ticked where the document's settings ask for it. */
@Component({ selector: 'app-agree-rules', template: '' })
export class AgreeRulesComponent {
  /** Has a control "agreeRules". */
  readonly formGroup = input.required<FormGroup>();
  readonly docSettings = input<DocSetting[]>();
  readonly agreeSettings = input<AgreeSettings>();
  readonly darkmode = input<unknown>();
  readonly grayMode = input(false);
  /** The box may stay empty. */
  readonly disabledValidation = input(false);
  readonly checked = output<boolean>();
}
