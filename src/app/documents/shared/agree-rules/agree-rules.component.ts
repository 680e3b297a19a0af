import { Component, computed, effect, input, output } from '@angular/core';
import { type FormControl, type FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { getBooleanDocSetting, getDocSetting } from '@app/core/utils/values';
import type { DocSetting } from '@app/core/settings/doc-setting.types';
import type { AgreeSettings } from '@app/core/settings/doc-setting.types';
import { FormCheckboxComponent } from '@app/shared/components/form-checkbox/form-checkbox.component';
import { defaultOn, presence } from '@app/shared/components/page/inputs';

/** `AgreeSettings` under the names that some screens use. */
interface NamedAgreeSettings {
  agreeRulesEnabled?: boolean;
  agreeRulesText?: string;
  agreeRulesUrl?: string;
}

/** The agreement to the bank's rules: a box that must be ticked where the document's settings ask for it. */
@Component({
  selector: 'app-agree-rules',
  imports: [ReactiveFormsModule, FormCheckboxComponent],
  template: `
    @if (rules().enabled) {
      @if (grayMode()) {
        <app-form-checkbox
          grayMode
          [formControl]="control()"
          [option]="rules().text"
          [url]="rules().url"
          [darkmode]="darkmode()"
          (checked)="checked.emit($event)"
        />
      } @else {
        <app-form-checkbox
          [formControl]="control()"
          [option]="rules().text"
          [url]="rules().url"
          [darkmode]="darkmode()"
          (checked)="checked.emit($event)"
        />
      }
    }
  `,
  styles: `
    /* above the button of an app-button-block */
    :host([bottomContent]) {
      display: block;
      padding: 16px 16px 0;
    }
    :host(:empty) {
      display: none;
    }
  `,
})
export class AgreeRulesComponent {
  /** Has a control "agreeRules". */
  readonly formGroup = input.required<FormGroup>();
  readonly docSettings = input<readonly DocSetting[]>();
  readonly agreeSettings = input<AgreeSettings & NamedAgreeSettings>();
  readonly darkmode = input(false, { transform: presence });
  readonly grayMode = input(false, { transform: defaultOn });
  /** The box may stay empty. */
  readonly disabledValidation = input(false);
  readonly checked = output<boolean>();

  protected readonly control = computed(() => this.formGroup().controls['agreeRules'] as FormControl);
  protected readonly rules = computed((): AgreeSettings => {
    const given = this.agreeSettings();
    if (given) {
      return {
        enabled: given.agreeRulesEnabled || given.enabled,
        text: given.agreeRulesText || given.text,
        url: given.agreeRulesUrl || given.url,
      };
    }
    const settings = this.docSettings();
    return {
      enabled: getBooleanDocSetting(settings, 'AGREE_RULES/ENABLED'),
      text: getDocSetting(settings, 'AGREE_RULES/TEXT'),
      url: getDocSetting(settings, 'AGREE_RULES/URL'),
    };
  });

  constructor() {
    effect(() => this.#setValidator());
  }

  /** An agreement that is off neither blocks the form nor travels with it. */
  #setValidator(): void {
    const control = this.control();
    const { enabled, text } = this.rules();
    control.setValidators(this.disabledValidation() ? null : Validators.requiredTrue);
    if (enabled && text) control.enable();
    else control.disable();
  }
}
