import { Component, input, output } from '@angular/core';
import { IonRippleEffect } from '@ionic/angular/ion-ripple-effect';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';

/** A card of the home page that leads somewhere. */
@Component({
  selector: 'app-home-button',
  imports: [IonRippleEffect, SvgIconComponent],
  template: `
    <button type="button" class="ion-activatable" (click)="tapped.emit()">
      {{ title() }}
      @if (icon()) {
        <app-svg-icon [icon]="icon()" />
      }
      <ion-ripple-effect />
    </button>
  `,
  styleUrl: './head.css',
  host: { '[attr.title]': 'null' },
})
export class HomeButtonComponent {
  readonly title = input.required<string>();
  readonly icon = input<string>();

  readonly tapped = output<void>();
}
