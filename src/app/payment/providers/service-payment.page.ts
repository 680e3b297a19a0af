import { Component, inject, viewChild } from '@angular/core';
import type { ViewWillEnter } from '@ionic/angular/common';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { PaymentPrefill } from '../base-payment.component';
import { ServicePaymentComponent } from './service-payment.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/service': ServicePaymentState;
  }
}

interface ServicePaymentState {
  /** Chosen in the catalogue: its id, and its name. */
  service?: string;
  name?: string;
  /** A favourite, which has a `docType`; or what a finished payment was for. */
  template?: PaymentPrefill;
  /** When set, the form edits this favourite and pays nothing. */
  templateId?: string;
}

const text = (value: unknown): string | undefined => (value ? String(value) : undefined);

/** A payment to a provider. */
@Component({
  selector: 'page-service-payment',
  imports: [PageComponent, ServicePaymentComponent],
  template: `
    <app-page backBtn noScroll [title]="title">
      <app-service-payment
        [serviceId]="serviceId"
        [favouriteId]="favouriteId"
        [template]="state.template"
        [templateId]="state.templateId"
      />
    </app-page>
  `,
})
export class ServicePaymentPage extends BasePage implements ViewWillEnter {
  protected readonly state = inject(NavigationService).state<'payment/service'>() ?? {};
  readonly serviceId = text(this.state.service ?? this.state.template?.['serviceId']);
  readonly favouriteId = this.state.template?.['docType'] ? text(this.state.template['id']) : undefined;
  readonly title =
    this.state.name ?? text(this.state.template?.['serviceName']) ?? text(this.state.template?.['name']) ?? '';
  protected readonly form = viewChild(ServicePaymentComponent);

  ionViewWillEnter(): void {
    void this.form()?.refresh();
  }
}
