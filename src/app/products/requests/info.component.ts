import { Component, input } from '@angular/core';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';

/** A remark inside a form, with an icon. Line feeds break its lines. */
@Component({
  selector: 'app-info',
  imports: [SvgIconComponent],
  template: `
    <app-svg-icon [icon]="type() === 'warning' ? 'error2' : 'info'" />
    <p>{{ text() }}</p>
  `,
  styles: `
    :host {
      display: flex;
      gap: 12px;
      color: var(--app-ink-2);
      font: var(--app-type-note);
    }
    :host(.warning) {
      color: var(--app-ink);
    }
    app-svg-icon {
      flex: none;
    }
    .warning app-svg-icon {
      color: var(--app-orange);
    }
    p {
      min-width: 0;
      margin: 3px 0 0;
      overflow-wrap: anywhere;
      white-space: pre-line;
    }
  `,
  host: { '[class]': 'type()' },
})
export class InfoComponent {
  readonly type = input<'info' | 'warning'>('info');
  readonly text = input.required<string>();
}
