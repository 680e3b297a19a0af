import { Component, inject, viewChild } from '@angular/core';
import type { ViewDidEnter } from '@ionic/angular/common';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { Anew, TabState } from '@app/core/navigation/page-states';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { TabBarConfig } from '@app/shared/components/tab-bar/tab-bar.types';
import { PaymentsListComponent } from './payments-list/payments-list.component';
import { TemplatesSliderComponent } from './templates-slider/templates-slider.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    payments: TabState | Anew | undefined;
  }
}

/** The payments tab. */
@Component({
  selector: 'page-payments',
  imports: [PageComponent, PaymentsListComponent, TemplatesSliderComponent],
  template: `
    <app-page
      title="Оплатить"
      favouritesBtn
      defaultPadding
      [customBackground]="189"
      [customBackBtnFunction]="back"
      [tabBar]="tabBarConfig"
    >
      <app-templates-slider />
      <app-payments-list />
    </app-page>
  `,
  styleUrl: './band.css',
})
export class PaymentsPage extends BasePage implements ViewDidEnter {
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);

  protected readonly tabBarConfig: TabBarConfig = { active: 'payments', tabBar: 'main' };

  protected readonly catalogue = viewChild(PaymentsListComponent);

  ionViewDidEnter(): void {
    void this.catalogue()?.takeLink();
  }

  /** The phone's back key leads home. */
  protected readonly back = (): void => {
    this.#loader.enableLoader(false);
    void this.#navigation.root('home', undefined, { animated: true, animationDirection: 'back' });
  };
}
