import { Component, inject, signal } from '@angular/core';
import { IonToggle } from '@app/shared/components/form-toggle/ion-toggle.component';
import { SslService } from '@app/core/api/ssl.service';

/** For testers: checks the bank's certificate against the packaged ones, or as the phone does. */
@Component({
  selector: 'app-ssl-toggle',
  imports: [IonToggle],
  template: `<ion-toggle [checked]="pinned()" (ionChange)="change($event.target)">SSL</ion-toggle>`,
  styles: `
    :host {
      color: #fff;
    }
  `,
})
export class SslToggleComponent {
  readonly #ssl = inject(SslService);

  protected readonly pinned = signal(this.#ssl.sslResult);

  protected async change(toggle: HTMLIonToggleElement): Promise<void> {
    this.#ssl.sslResult = await this.#ssl.setSslPinning(this.#ssl.sslResult ? 'default' : 'pinned');
    this.pinned.set(this.#ssl.sslResult);
    // The phone may have refused the change.
    toggle.checked = this.pinned();
  }
}
