import { Component, inject, input } from '@angular/core';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import { share } from '@app/platform/share';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { InfoListComponent } from '@app/shared/components/info-list/info-list.component';
import type { InfoListItem } from '@app/shared/components/info-list/info-list.types';
import { ModalScrollableComponent } from '@app/shared/components/modal-scrollable/modal-scrollable.component';

/** Where to send money for a product, to read and to pass on. */
@Component({
  selector: 'app-product-requisites',
  imports: [ButtonComponent, InfoListComponent, ModalScrollableComponent],
  template: `
    <app-modal-scrollable (close)="close()">
      <h2>{{ title() }}</h2>
      <app-info-list [info]="requisites()" />
      @if (showButton()) {
        <app-button padding margin noBottomMode shadow (buttonClicked)="shareRequisites()">Поделиться</app-button>
      }
    </app-modal-scrollable>
  `,
  styles: `
    h2 {
      margin: 0;
      padding: 0 16px;
      font: var(--app-type-section);
      overflow-wrap: anywhere;
    }
    app-info-list {
      height: auto;
      padding-inline: 16px;
    }
  `,
})
export class ProductRequisitesComponent {
  readonly #modalController = inject(ModalController);

  readonly title = input.required<string>();
  readonly requisites = input.required<readonly InfoListItem[]>();
  readonly showButton = input(true);
  readonly id = input<string>();

  protected async shareRequisites(): Promise<void> {
    const message = this.requisites()
      .map(({ title, value }) => `${title}:\n${value}`)
      .join('\n\n');
    try {
      await share.text(message, `Реквизиты ${this.title()}`);
      console.debug('Реквизиты отправлены');
    } catch (error) {
      // Sharing also fails when the customer closes the share sheet.
      console.debug(error);
    }
  }

  protected close(): void {
    void this.#modalController.dismiss();
  }
}
