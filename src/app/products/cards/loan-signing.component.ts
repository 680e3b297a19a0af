import { Component, computed, inject, output, signal } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import type { OrderFailure } from '@app/documents/shared/document-flow.types';
import { ScreenLoading } from '@app/core/loader/screen-loading';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { getRecords } from '@app/core/utils/values';
import { AgreeRulesComponent } from '@app/documents/shared/agree-rules/agree-rules.component';
import type { RfclDocument } from '@app/accounts/cash-loan.types';
import { hasOutdatedTerms, RequestForCashLoanService } from '@app/new-products/request-for-cash-loan.service';
import { LegalDocumentsComponent } from '@app/new-products/shared/legal-documents.component';
import { LoanSigning } from '@app/new-products/shared/loan-signing';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { IconListItemComponent } from '@app/shared/components/icon-list-item/icon-list-item.component';
import type { ProductCard } from '@app/accounts/products.types';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';

/** The cash loan that waits for the customer's signature. */
@Component({
  selector: 'app-loan-signing',
  imports: [
    AgreeRulesComponent,
    ButtonBlockComponent,
    IconListItemComponent,
    LegalDocumentsComponent,
    LoadAgainComponent,
    ProductsSliderComponent,
  ],
  template: `
    @if (loan(); as loan) {
      <app-button-block
        buttonText="Подписать"
        height100
        [buttonDisabled]="mustAgree() && !agreeRulesChecked()"
        (buttonClicked)="signDocument(loan)"
      >
        <app-products-slider [cards]="cards()" [rfcl]="loan" />
        <p>Подпишите следующий документ, чтобы завершить оформление кредита:</p>
        <app-legal-documents [product]="loan" />
        @for (action of infoActions(); track action.type) {
          <app-icon-list-item [icon]="action.icon" [title]="action.title" (click)="openInfo(loan)" />
        }
        <app-agree-rules
          bottomContent
          [formGroup]="form"
          [agreeSettings]="setup()?.agreeSettings"
          (checked)="agreeRulesChecked.set($event)"
        />
      </app-button-block>
    } @else if (loading.failed()) {
      <app-load-again (again)="loading.load()" />
    }
  `,
  styles: `
    app-products-slider {
      padding: 8px 0 16px;
    }
    /* clear of the green band */
    app-load-again {
      margin-top: 40px;
    }
    p {
      margin: 8px 16px;
    }
  `,
})
export class LoanSigningComponent {
  readonly #alerts = inject(AlertsService);
  readonly #loans = inject(RequestForCashLoanService);
  readonly #navigation = inject(NavigationService);
  readonly #signing = new LoanSigning();

  readonly changeTitle = output<string>();

  protected readonly loading = new ScreenLoading(
    () => Promise.all([this.#loans.getRfclDocumentInfo(), this.#loans.getSettings()]),
    {
      alert: false,
      show: ([loan]) => {
        if (loan) this.changeTitle.emit(this.#loans.getTitle(loan));
        // The loan has been signed elsewhere meanwhile.
        else void this.#navigation.root('home');
      },
    },
  );
  protected readonly loan = computed(() => this.loading.data()?.[0]);
  protected readonly setup = computed(() => this.loading.data()?.[1].setup);
  protected readonly cards = computed((): ProductCard[] => {
    const loan = this.loan();
    return loan ? [this.#loans.getRfclShortProduct(loan)] : [];
  });
  protected readonly infoActions = computed(() =>
    getRecords(this.loan()?.pays).length ? this.#loans.getInfoActions() : [],
  );

  protected readonly form = new FormGroup({ agreeRules: new FormControl<boolean | null>(null) });
  protected readonly agreeRulesChecked = signal(false);
  /** An agreement without a text can't be ticked. */
  protected readonly mustAgree = computed(() => {
    const { enabled, text } = this.setup()?.agreeSettings ?? {};
    return !!enabled && !!text;
  });

  protected openInfo(loan: RfclDocument): void {
    void this.#navigation.forward('product/info', this.#loans.getProductAbout(loan));
  }

  protected async signDocument(loan: RfclDocument): Promise<void> {
    await this.#signing.sign(loan, this.setup()?.TEXT_COOLING_PERIOD, (failure) => this.#showError(failure));
  }

  #showError({ error }: OrderFailure): Promise<void> {
    return hasOutdatedTerms(error)
      ? this.#loans.showOutdatedTermsError(error, () => this.#navigation.root('home'))
      : this.#alerts.showFailure(error);
  }
}
