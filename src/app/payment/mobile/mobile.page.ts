import { Component, inject, viewChild } from '@angular/core';
import type { ViewWillEnter } from '@ionic/angular/common';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { Anew } from '@app/core/navigation/page-states';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { type MobileOperator, MobilePaymentService } from '../mobile-payment.service';
import { MobilePaymentComponent } from './mobile-payment.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    [address: `payment/mobile/${string}`]: MobileState | Anew | undefined;
  }
}

/** An operator chosen in the catalogue. */
interface MobileState {
  name: string;
  mobileItem: { serviceObject: MobileOperator };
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
  readonly #state = this.#navigation.state<'payment/mobile/terminal'>() ?? {};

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
