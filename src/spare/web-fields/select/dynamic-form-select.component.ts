import { Component, computed, ElementRef, forwardRef, inject, signal, viewChild } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { SafeHtmlDirective } from '@app/shared/pipes/safe-html.directive';
import { translate } from '../../kit/translate';
import { BaseControlComponent } from '../base-control.component';
import { fieldTitle, showsTitle } from '../input/field-title';
import { FormSelectionOptionsComponent, pickKeys } from './form-selection-options.component';

/** One choice out of a list that drops down. */
@Component({
  selector: 'app-dynamic-form-select',
  imports: [FormSelectionOptionsComponent, SafeHtmlDirective, SvgIconComponent],
  template: `
    <div
      class="field raised"
      [class.labelled]="showsTitle()"
      [class.focused]="active() && !locked()"
      [class.disabled]="locked()"
    >
      @if (showsTitle()) {
        <span class="label" aria-hidden="true">{{ title() }}</span>
      }
      <div
        class="value"
        role="combobox"
        [class.placeholder]="!selected()"
        [tabindex]="locked() || visual().hide() ? -1 : 0"
        [attr.aria-label]="title() || placeholder()"
        [attr.aria-controls]="options.id"
        [attr.aria-expanded]="isOpen()"
        [attr.aria-activedescendant]="options.activeId()"
        [attr.aria-disabled]="locked()"
        [attr.aria-invalid]="invalid() || null"
        (click)="toggle()"
        (keydown)="handleKeydown($event)"
        (focus)="setActive(true)"
        (blur)="setActive(false)"
      >
        @if (selected()?.additionalCaption; as markup) {
          <span [appSafeHtml]="markup"></span>
        } @else {
          <span>{{ caption() }}</span>
        }
        @if (invalid() && !active()) {
          <app-svg-icon class="mark" icon="error" />
        }
        <app-svg-icon class="arrow" icon="select" />
      </div>
      <app-form-selection-options
        #options
        [attr.aria-label]="title() || placeholder()"
        [steered]="true"
        [open]="isOpen()"
        [options]="items()"
        [config]="config()"
        (picked)="optionSelect($event)"
      />
    </div>
  `,
  styleUrls: [
    '../../../app/shared/components/form-input/field.css',
    '../input/error-frame.css',
    './dynamic-form-select.component.css',
  ],
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => DynamicFormSelectComponent), multi: true }],
  host: { '[class]': 'visual().cssClass()', '(document:click)': 'onClick($event)' },
})
export class DynamicFormSelectComponent extends BaseControlComponent<string | null> {
  readonly #host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  private readonly list = viewChild.required(FormSelectionOptionsComponent);
  readonly #value = signal<unknown>(null);
  readonly #show = signal(false);

  protected readonly active = signal(false);
  protected readonly isOpen = computed(() => this.#show() && !this.locked());
  protected readonly items = computed(() => this.config().select.items());
  protected readonly selected = computed(() => this.items().find(({ value }) => value && value === this.#value()));
  protected readonly title = computed(() => fieldTitle(this.config()));
  protected readonly showsTitle = computed(() => showsTitle(this.config()));
  protected readonly placeholder = computed(() => translate(this.component().placeholder || 'Enter data'));
  protected readonly caption = computed(() => translate(this.selected()?.caption) || this.placeholder());

  writeValue(value: unknown): void {
    this.#value.set(value);
  }

  protected toggle(): void {
    if (this.locked()) return;
    this.#show.update((show) => !show);
    if (!this.#show()) return;
    const item = this.selected() ?? this.items()[0];
    if (item) this.list().highlightOption(item);
    this.reportTouch();
  }

  /** A phone doesn't take the focus away when a finger taps beside it. */
  protected onClick(event: Event): void {
    if (!event.composedPath().includes(this.#host)) this.#show.set(false);
  }

  protected setActive(active: boolean): void {
    this.active.set(active);
    this.#show.set(false);
    this.reportTouch();
  }

  protected handleKeydown(event: KeyboardEvent): void {
    if (this.locked()) return;
    if (!this.#show()) {
      if (!pickKeys.includes(event.key)) return;
      event.preventDefault();
      this.toggle();
    } else if (['Escape', 'Esc'].includes(event.key)) {
      // Escape would also close a modal window around the form.
      event.stopPropagation();
      this.#show.set(false);
    } else {
      this.list().handleKeydown(event);
    }
  }

  /** The form gets a text, also where the entry has a number. */
  protected optionSelect({ value }: { readonly value: unknown }): void {
    this.writeValue(value);
    this.#show.set(false);
    this.reportTouch();
    this.reportChange(value ? String(value) : null);
  }
}
