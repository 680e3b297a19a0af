import { Component, computed, inject, input, resource } from '@angular/core';
import { ProductsService } from '@app/accounts/products.service';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import { untilLeft } from '@app/core/navigation/until-left';
import { DocumentActionsComponent } from '@app/documents/shared/document-actions/document-actions.component';
import { RepaymentCreditService } from '@app/new-products/shared/repayment-credit.service';
import { ShortProductCardComponent } from '@app/accounts/shared/short-product-card.component';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { ModalComponent } from '@app/shared/components/modal/modal.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { MoneyPipe } from '@app/shared/pipes/money.pipe';
import type { Operation } from '../operations.types';
import { OperationAmountComponent } from '../shared/operation-amount.component';
import { OperationStatusComponent } from '../shared/operation-status.component';
import { OperationsActions } from './operations-actions.service';

/** Window with one operation of the history, and what can be done with it. */
@Component({
  selector: 'app-operations-info',
  imports: [
    ButtonComponent,
    DocumentActionsComponent,
    LoadAgainComponent,
    LoaderComponent,
    ModalComponent,
    MoneyPipe,
    OperationAmountComponent,
    OperationStatusComponent,
    ShortProductCardComponent,
    SvgIconComponent,
  ],
  templateUrl: './operations-info.component.html',
  styleUrl: './operations-info.component.css',
})
export class OperationsInfoComponent {
  readonly #actions = inject(OperationsActions);
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #modalController = inject(ModalController);
  readonly #products = inject(ProductsService);
  readonly #repayment = inject(RepaymentCreditService);

  readonly operation = input.required<Operation>();

  protected readonly result = resource({
    params: this.operation,
    loader: ({ params: operation }) => this.#actions.getOperationActions(operation),
  });

  /** With what is left on it now. */
  protected readonly card = computed(() => {
    const { product } = this.operation();
    const now = product && this.#products.getProductById(product.id);
    return now ? this.#products.generateShortProductCards([now])[0] : product;
  });

  constructor() {
    if (this.#products.cleanCache) this.#products.getProducts(true).catch(() => undefined);
  }

  /** Goes on with a draft. */
  protected async fill(operation: Operation): Promise<void> {
    try {
      await this.#here(this.#loader.during(this.#repayment.navigate(operation)));
      await this.close();
    } catch (error) {
      void this.#alerts.showFailure(error);
    }
  }

  protected async close(): Promise<void> {
    await this.#modalController.dismiss();
  }
}
