import { Component, computed, inject } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { controlSignals } from '@app/core/forms/control-signals';
import { ScreenLoading } from '@app/core/loader/screen-loading';
import { readStep } from '@app/core/navigation/headings';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { AgreeRulesComponent } from '@app/documents/shared/agree-rules/agree-rules.component';
import type { OrderFailure } from '@app/documents/shared/document-flow.types';
import { printForm } from '@app/documents/shared/print-form';
import { openOutside } from '@app/platform/browser';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import type { RfclDocument } from '@app/accounts/cash-loan.types';
import { prepareCashLoanDetails } from '@app/accounts/shared/cash-loan-details';
import { RequestForCashLoanService } from '../request-for-cash-loan.service';
import { LoanSigning } from '../shared/loan-signing';

/** The invitation to sign the cash loan that the bank has prepared. */
@Component({
  selector: 'app-rfcl-notification',
  imports: [AgreeRulesComponent, ButtonComponent, LoadAgainComponent, LoaderComponent, SvgIconComponent],
  templateUrl: './rfcl-notification.component.html',
  styleUrl: './rfcl-notification.component.css',
})
export class RfclNotificationComponent {
  readonly #alerts = inject(AlertsService);
  readonly #loans = inject(RequestForCashLoanService);
  readonly #navigation = inject(NavigationService);
  readonly #print = printForm({ loader: false });
  readonly #signing = new LoanSigning();

  protected readonly loading = new ScreenLoading(() => this.#loans.getSettings(), {
    loader: false,
    show: ({ document }) => {
      // Without an id the loan has been signed elsewhere meanwhile.
      if (document.id) void readStep();
      else this.close();
      return !!document.id;
    },
  });
  protected readonly settings = this.loading.data;
  readonly #loan = computed(() => this.settings()?.document as RfclDocument | undefined);
  protected readonly details = computed(() => {
    const loan = this.#loan();
    return loan ? prepareCashLoanDetails(loan) : [];
  });

  protected readonly form = new FormGroup({ agreeRules: new FormControl<boolean | null>(null) });
  readonly #agreement = controlSignals(this.form);
  protected readonly mustAgree = computed(() => !this.#agreement.valid());

  protected close(): void {
    void this.#navigation.root('home');
  }

  protected openConditions(): void {
    void this.#print(this.#loan()!.id, 'statement.pdf');
  }

  protected openGeneralConditions(): void {
    const address = this.settings()?.setup.URL_TO_GENERAL_CONDITIONS;
    if (address) void openOutside(address);
  }

  protected sign(): void {
    const coolingPeriod = this.settings()?.setup.TEXT_COOLING_PERIOD;
    void this.#signing.sign(this.#loan()!, coolingPeriod, (failure) => this.#tell(failure));
  }

  /** The warning after an unclear outcome asks for another tap, so the screen stays. */
  #tell({ error, perhapsDone }: OrderFailure): Promise<void> {
    return perhapsDone
      ? this.#alerts.showFailure(error)
      : this.#loans.showOutdatedTermsError(error, () => this.close());
  }
}
