/*
 * Runs a dropdown whose ticks live in the caller's own entries. A choice goes through
 * changeCheckBoxValue, which writes the ticks, brings the "all" entry or the other radio buttons
 * in line, and only then emits the list. The button's text is worked out from those same ticks.
 * The menu closes on Escape, on a click outside, when disabled changes, or shortly after a radio
 * choice.
 */
import { Component, DestroyRef, ElementRef, inject, input, linkedSignal, output, viewChild } from '@angular/core';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { CheckboxComponent } from './checkbox.component';
import { CountBadgeComponent } from './count-badge.component';
import { RadioComponent } from './radio.component';
import { translate, TranslatePipe } from './translate';

export interface MultiSelectItem {
  readonly label: string;
  readonly value: string;
  /**
   * Not readonly, because the component writes here; entries must not be frozen or shared between
   * lists.
   */
  chosen?: boolean;
  /** The "all" entry, which comes first. */
  readonly all?: boolean;
  readonly count?: number;
}

/** Long enough to see the choice before the menu goes. */
const closeAfterMs = 200;

let lists = 0;

/**
 * A dropdown in which several entries can be ticked, or just one. It writes the ticks into the entries it was given.
 */
@Component({
  selector: 'app-multi-select',
  imports: [CheckboxComponent, CountBadgeComponent, RadioComponent, SvgIconComponent, TranslatePipe],
  templateUrl: './multi-select.component.html',
  styleUrl: './multi-select.component.css',
  host: { '(document:click)': 'onClick($event)', '(keydown.escape)': 'closeMenu()' },
})
export class MultiSelectComponent {
  readonly #element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** A fixed title, in place of the chosen entries. */
  readonly label = input<string>();
  readonly disabled = input(false);
  readonly radioType = input(false);
  readonly checkboxList = input<readonly MultiSelectItem[]>([]);
  readonly labelWhenNothingChosen = input<string>();

  readonly multiSelectChange = output<readonly MultiSelectItem[]>();

  /** Closes when the box is switched off. */
  protected readonly menuOpened = linkedSignal({ source: this.disabled, computation: (): boolean => false });
  /**
   * A number per instance, since radio buttons with equal names would exclude each other across
   * lists.
   */
  protected readonly name = `multi-select-${++lists}`;
  private readonly box = viewChild.required<ElementRef<HTMLElement>>('box');
  #closing: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    // Keeps a pending close from running after the component is gone.
    inject(DestroyRef).onDestroy(() => clearTimeout(this.#closing));
  }

  protected labelOfMultiSelect(): string {
    if (this.label()) return translate(this.label());
    const chosen = this.checkboxList().filter((item) => item.chosen);
    const [first] = chosen;
    // An empty string falls back to the default text too.
    if (!first) return translate(this.labelWhenNothingChosen() || 'Nothing chosen');
    const labels = chosen.map(({ label }) => translate(label));
    if (this.radioType()) return labels.join(',');
    // With "all" ticked its label stands for the whole list.
    return first.all ? translate(first.label) : labels.join(', ');
  }

  /**
   * Toggles: a second call closes the menu.
   */
  protected openMenu(): void {
    this.menuOpened.update((opened) => !opened);
  }

  protected closeMenu(): void {
    // Focus inside the menu would be lost with it, so it goes back to the box; focus elsewhere on
    // the page isn't touched.
    if (this.#element.contains(document.activeElement)) this.box().nativeElement.focus();
    this.menuOpened.set(false);
  }

  protected onClick({ target }: Event): void {
    const clicked = target as Element;
    // Clicks on icons are passed over, even outside this element.
    if (!this.#element.contains(clicked) && !['svg', 'use'].includes(clicked.localName)) this.menuOpened.set(false);
  }

  protected changeCheckBoxValue(chosen: boolean, item: MultiSelectItem): void {
    const list = this.checkboxList();
    const [first, ...others] = list;
    for (const entry of item.all ? list : [item]) entry.chosen = chosen;
    if (this.radioType()) {
      for (const entry of list) if (entry.value !== item.value) entry.chosen = false;
      // A second choice within the delay starts it anew, so the menu doesn't close too early.
      clearTimeout(this.#closing);
      this.#closing = setTimeout(() => this.closeMenu(), closeAfterMs);
    } else if (first?.all && first !== item) {
      // With A, B and C ticked, unticking B makes this false; ticking it again makes it true.
      first.chosen = others.every((entry) => entry.chosen);
    }
    // The very array that was passed in, with its entries changed in place: a listener that needs
    // the old ticks must copy them.
    this.multiSelectChange.emit(list);
  }
}
