import {
  afterNextRender,
  booleanAttribute,
  Component,
  computed,
  type ElementRef,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { IonRippleEffect } from '@ionic/angular/ion-ripple-effect';
import { IonToggle } from '../form-toggle/ion-toggle.component';
import { calculateTruncateLimit } from '@app/core/utils/text-fitting';
import { TruncateWordsPipe } from '@app/shared/pipes/truncate-words.pipe';
import { SvgIconComponent } from '../svg-icon/svg-icon.component';

/** A row of a menu or a settings list. The screen around it listens for the tap on the element. */
@Component({
  selector: 'app-icon-list-item',
  imports: [IonRippleEffect, IonToggle, SvgIconComponent, TruncateWordsPipe],
  templateUrl: './icon-list-item.component.html',
  styleUrl: './icon-list-item.component.css',
  host: {
    class: 'ion-activatable',
    '[class.disabled]': 'disabled()',
    '[class.inert]': 'inert()',
    '[attr.title]': 'null',
    '[attr.role]': "checkbox() ? 'switch' : 'button'",
    '[attr.tabindex]': 'inert() ? -1 : 0',
    '[attr.aria-checked]': 'checkbox() ? checkboxChecked() : null',
    '[attr.aria-disabled]': 'inert() || null',
    '(keydown.enter)': 'press($event)',
    '(keydown.space)': 'press($event)',
  },
})
export class IconListItemComponent {
  readonly icon = input<string | null>();
  readonly image = input<string | null>();
  readonly title = input<string | null>();
  readonly subtitle = input<string | null>();
  readonly tip = input<string | null>();
  /** What the row stands for. */
  readonly type = input<string>();
  /**
   * Cuts a title that needs more than two lines.
   * @spare
   */
  readonly truncate = input(false, { transform: booleanAttribute });
  /** Shows a title of any length: its end may tell it from others. */
  readonly whole = input(false, { transform: booleanAttribute });
  readonly checkbox = input(false, { transform: booleanAttribute });
  readonly checkboxChecked = input(false, { transform: booleanAttribute });
  readonly checkboxDisabled = input(false, { transform: booleanAttribute });
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly isAlwaysClickable = input(false, { transform: booleanAttribute });

  protected readonly inert = computed(() => this.disabled() && !this.isAlwaysClickable());
  protected readonly limit = signal(90);
  protected readonly text = viewChild.required<ElementRef<HTMLElement>>('text');

  constructor() {
    afterNextRender(() => {
      const text = this.text().nativeElement;
      if (!this.truncate() || text.scrollHeight <= text.clientHeight) return;
      const px = parseFloat(getComputedStyle(text).getPropertyValue('--app-px'));
      this.limit.set(calculateTruncateLimit(text.offsetWidth, 16 * px, 22 * px, 2));
    });
  }

  /** Turns a key press on the row into a click, a key that is held into one. */
  protected press(event: Event): void {
    if (event.target !== event.currentTarget) return;
    event.preventDefault();
    if (!(event as KeyboardEvent).repeat) (event.currentTarget as HTMLElement).click();
  }
}
