import { computed, Directive, effect, ElementRef, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl } from '@angular/forms';
import type { SelectItem } from '@app/dynamic-forms/field-config.types';
import { BaseControlComponent } from '../base-control.component';
import { DynamicFormInputComponent } from '../input/dynamic-form-input.component';
import { fieldTitle } from '../input/field-title';

/** A text input with a list of what fits its text. The input has a control of its own: the form holds the choice. */
@Directive({
  host: {
    '[class]': 'visual().cssClass()',
    '(document:click)': 'closeIfBeside($event)',
    '(document:focusin)': 'closeIfBeside($event)',
  },
})
export abstract class SearchControl extends BaseControlComponent<string> {
  readonly #host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  private readonly input = viewChild.required(DynamicFormInputComponent);
  readonly #isDisabled = computed(() => this.locked() || !!this.field().disabled);

  protected readonly search = new FormControl('', { nonNullable: true });
  protected readonly valueForSearch = signal('');
  protected readonly show = signal(false);
  protected readonly isOpen = computed(() => this.show() && !this.#isDisabled());
  protected readonly title = computed(() => fieldTitle(this.config()));

  constructor() {
    super();
    effect(() => this.search[this.#isDisabled() ? 'disable' : 'enable']({ emitEvent: false }));
    this.search.valueChanges.pipe(takeUntilDestroyed()).subscribe((text) => {
      // A key that the mask has refused leaves the choice alone.
      if (text === this.valueForSearch()) return;
      this.valueForSearch.set(text);
      this.changeSearchValue(text);
    });
  }

  /** The customer has edited the text. */
  protected abstract changeSearchValue(text: string): void;

  protected abstract setItem(item: SelectItem): void;

  protected showText(text: string): void {
    this.valueForSearch.set(text);
    this.search.setValue(text, { emitEvent: false });
  }

  protected onClick(): void {
    if (!this.#isDisabled()) this.show.set(true);
  }

  protected pick(item: SelectItem): void {
    this.setItem(item);
    // A row that was reached by the keyboard goes away with the list.
    this.input().focus();
  }

  protected closeIfBeside(event: Event): void {
    if (!event.composedPath().includes(this.#host)) this.show.set(false);
  }
}
