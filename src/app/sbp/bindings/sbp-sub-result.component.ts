import { Component, computed, inject, input } from '@angular/core';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import { okLatin } from '@app/core/utils/button-texts';
import type { DocumentOutcome } from '@app/documents/shared/document-flow.types';
import { OrderOutcomeComponent } from '@app/documents/shared/success/order-outcome.component';
import { tellsOutcome } from '@app/documents/shared/tells-outcome';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { InfoListComponent } from '@app/shared/components/info-list/info-list.component';
import { PageComponent } from '@app/shared/components/page/page.component';
import { SbpUtilsService } from '../shared/sbp-utils.service';

/** What became of a new binding. A window over home. */
@Component({
  selector: 'app-sbp-sub-result',
  imports: [ButtonBlockComponent, InfoListComponent, OrderOutcomeComponent, PageComponent],
  template: `
    <app-page backBtn noScroll [title]="brandName()" [customBackBtnFunction]="back">
      <app-button-block height100 [buttonText]="ok" (buttonClicked)="close()">
        <app-order-outcome [order]="{ payee: brandName() }" [outcome]="outcome()" [title]="title()" />
        <app-info-list [info]="rows()" />
        <p bottomContent>{{ bottomTitle() }}</p>
      </app-button-block>
    </app-page>
  `,
  styles: `
    app-info-list {
      height: auto;
    }
    p {
      margin: 0;
      padding: 0 24px;
      color: var(--app-ink-2);
      font: var(--app-type-note);
      text-align: center;
      text-wrap: balance;
    }
  `,
})
export class SbpSubResultComponent {
  readonly #utils = inject(SbpUtilsService);
  readonly #modalController = inject(ModalController);

  /** The binding's document. */
  readonly id = input<string>();
  /** The shop may debit the account. */
  readonly resultStatus = input(false);
  /** It may still get that right: the other side hasn't answered. */
  readonly isOpen = input(false);
  readonly brandName = input<string>();
  readonly corrFullname = input<string>();
  readonly sbpLegalName = input<string>();
  /** Back to the shop. */
  readonly redirectUrl = input<string>();

  protected readonly ok = okLatin;
  protected readonly outcome = computed((): DocumentOutcome => {
    if (this.resultStatus()) return 'success';
    return this.isOpen() ? 'waiting' : 'refused';
  });
  protected readonly resultText = computed(() =>
    this.resultStatus() ? 'Привязка счета оформлена' : 'Привязка счета не оформлена',
  );
  /** Nobody has refused it, and nobody is known to work on it. */
  protected readonly title = computed(() => (this.outcome() === 'waiting' ? this.resultText() : undefined));
  protected readonly rows = computed(() => [
    { title: 'sbp' },
    {
      title: 'Статус привязки счета',
      value: this.resultText(),
      class: this.resultStatus() ? 'success' : 'error',
    },
  ]);
  protected readonly bottomTitle = computed(() => {
    const name = this.sbpLegalName() || this.corrFullname();
    return `Через некоторое время Вы будете возвращены на сайт ${this.brandName() ?? ''} ${name ? `(${name})` : ''}`;
  });

  constructor() {
    tellsOutcome(this.id);
  }

  readonly back = async (): Promise<void> => {
    await this.#utils.goHome();
    await this.#modalController.dismiss();
  };

  protected async close(): Promise<void> {
    const url = this.redirectUrl();
    await (url ? this.#utils.navToAnotherApp(url) : this.#utils.goHome());
    await this.#modalController.dismiss();
  }
}
