import { Component, input } from '@angular/core';
import { openOutside } from '@app/platform/browser';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';

/** A round button that opens the phone's own app: dialler, mail, messenger. */
@Component({
  selector: 'app-call-link',
  imports: [SvgIconComponent],
  template: `
    <a [href]="href()" [attr.aria-label]="label()" (click)="open($event)"><app-svg-icon [icon]="icon()" /></a>
  `,
  styles: `
    a {
      display: grid;
      place-items: center;
      width: var(--app-target);
      height: var(--app-target);
      border-radius: 50%;
      background: var(--app-button-shade), var(--app-green);
      color: #fff;
    }
  `,
})
export class CallLinkComponent {
  readonly href = input.required<string>();
  readonly icon = input.required<string>();
  readonly label = input.required<string>();

  protected open(event: Event): void {
    event.preventDefault();
    void openOutside(this.href());
  }
}
