import { Component, inject, viewChild } from '@angular/core';
import type { ViewWillEnter } from '@ionic/angular/common';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { PaymentCatalogueItem } from '@app/documents/payments.types';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { type MobileOperator, MobilePaymentService } from '../mobile-payment.service';
import { MobilePaymentComponent } from './mobile-payment.component';

/** An operator chosen in the catalogue. */
interface MobileState {
  name?: string;
  mobileItem?: PaymentCatalogueItem;
}

/** The top-up of a mobile phone. */
@Component({
  selector: 'page-mobile',
  imports: [MobilePaymentComponent, PageComponent],
  template: `
    <app-page backBtn noScroll [title]="title" [customBackBtnFunction]="mobileBack">
      <app-mobile-payment [operatorData]="operatorData" />
    </app-page>
  `,
})
export class MobilePage extends BasePage implements ViewWillEnter {
  readonly #mobile = inject(MobilePaymentService);
  readonly #navigation = inject(NavigationService);
  readonly #state = this.#navigation.state<MobileState>() ?? {};

  readonly title = this.#state.name ?? this.#mobile.group?.name ?? 'Мобильная связь';
  readonly operatorData: MobileOperator = this.#state.mobileItem?.serviceObject ?? {
    name: this.#mobile.group?.name,
    image: this.#mobile.group?.image,
  };
  protected readonly form = viewChild(MobilePaymentComponent);

  ionViewWillEnter(): void {
    void this.form()?.refresh();
  }

  readonly mobileBack = (): void => {
    this.#mobile.group = undefined;
    void this.#navigation.root('payments', undefined, { animated: true, animationDirection: 'back' });
  };
}
