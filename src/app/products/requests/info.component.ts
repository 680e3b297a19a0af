import { Component, input } from '@angular/core';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { SafeHtmlDirective } from '@app/shared/pipes/safe-html.directive';

/** A remark inside a form, with an icon. It may be formatted. */
@Component({
  selector: 'app-info',
  imports: [SafeHtmlDirective, SvgIconComponent],
  template: `
    <app-svg-icon [icon]="type() === 'warning' ? 'error2' : 'info'" />
    <p [appSafeHtml]="text()"></p>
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
    :host(.warning) app-svg-icon {
      color: var(--app-orange);
    }
    p {
      min-width: 0;
      margin: 3px 0 0;
      overflow-wrap: anywhere;
    }
  `,
  host: { '[class]': 'type()' },
})
export class InfoComponent {
  readonly type = input<'info' | 'warning'>('info');
  readonly text = input.required<string>();
}
