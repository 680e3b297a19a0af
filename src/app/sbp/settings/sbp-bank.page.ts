import { Component, computed, inject, signal } from '@angular/core';
import { isSilent } from '@app/core/api/silent-errors';
import { UserDataService } from '@app/core/customer/user-data.service';
import { failureText } from '@app/core/utils/errors';
import { getBooleanDocSetting, getDocSetting } from '@app/core/utils/values';
import { ProductsService } from '@app/accounts/products.service';
import type { ShortProductCard } from '@app/accounts/products.types';
import { ProductsSliderComponent } from '@app/accounts/shared/products-slider.component';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { SbpLogoComponent } from '@app/shared/components/sbp-logo/sbp-logo.component';
import { ScreenLoading } from '@app/core/loader/screen-loading';
import { SbpService } from '../sbp.service';
import type { SbpBankAnswer } from '../sbp.types';
import { SbpFormComponent } from '../shared/sbp-form.component';
import { DefaultBank } from './default-bank';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'other/sbp-bank': undefined;
  }
}

const notSet = 'Установка банка по умолчанию не удалась. Повторите операцию позднее.';
const tooManyCodes = 'Установка банка по умолчанию не удалась. Превышено число попыток ввода кода подтверждения';

function refusal({ sbpRespCode, sbpRespDetail }: SbpBankAnswer): string {
  if (sbpRespCode === 'I05019') return tooManyCodes;
  return (sbpRespCode === '3011' && sbpRespDetail) || notSet;
}

/** Makes this bank the one that senders are offered first for the customer's phone. */
@Component({
  selector: 'page-sbp-bank',
  imports: [PageComponent, ProductsSliderComponent, SbpFormComponent, SbpLogoComponent],
  template: `
    <app-page backBtn title="Установить банк по умолчанию в СБП" [showLessBg]="loading.mayShow(showsSlider())">
      <app-sbp-form
        [placeholder]="['slider']"
        [loading]="loading"
        [withoutAgreement]="!!bank.result()"
        [buttonText]="bank.result() ? '' : 'Установить'"
        (buttonClicked)="submit()"
      >
        @if (showsSlider()) {
          <app-products-slider
            shortType
            fullProductNumberInfo
            label="Счет зачисления"
            [cards]="products()"
            (change)="account.set($event)"
          />
          <p class="caption">Выберите счет для зачисления средств</p>
        }
        <app-sbp-logo [noMarginTop]="!showsSlider()" />
        @if (bank.result()?.id) {
          <p role="status">
            {{ bank.name() }} установлен как банк по умолчанию для номера {{ bank.phone() }} в системе быстрых платежей
          </p>
        } @else {
          <p>
            Установить {{ bank.name() }} как банк по умолчанию для номера {{ bank.phone() }} в системе быстрых платежей
          </p>
          @if (bank.result()) {
            <p role="status"><b>Отправлено</b></p>
          }
        }
      </app-sbp-form>
    </app-page>
  `,
  styleUrl: './settings-form.css',
})
export class SbpBankPage extends BasePage {
  readonly #alerts = inject(AlertsService);
  readonly #productsService = inject(ProductsService);
  readonly #sbp = inject(SbpService);
  readonly #userData = inject(UserDataService);

  protected readonly loading = new ScreenLoading(
    async () => {
      await this.#sbp.getDefaultBank();
      return Promise.all([this.#userData.getClientInfo(), this.#sbp.getSetDefaultBankProducts()]);
    },
    {
      show: ([client, { accIdProducts, docSettings }]) => {
        const canChoose = getBooleanDocSetting(docSettings, 'SELECT_DEFAULT_SBP_ACCOUNT');
        const products = this.#productsService.prepareProducts(canChoose ? accIdProducts : {});
        this.products.set(this.#productsService.generateShortProductCards(products));
        this.bank.describe(getDocSetting(docSettings, 'BANK_NAME_SET_IN_SBP'), client);
      },
    },
  );
  /** A result without an id says that the system will answer later. */
  protected readonly bank = new DefaultBank();
  /** Empty where the bank chooses the account itself. */
  protected readonly products = signal<readonly ShortProductCard[]>([]);
  protected readonly account = signal<string | undefined>(undefined);
  protected readonly showsSlider = computed(() => this.products().length > 0 && !this.bank.result()?.id);

  protected submit(): Promise<void> {
    return this.bank.change({
      noCode: (sent) => (sent?.err === '0' ? undefined : notSet),
      first:
        'Внимание! Отправлено сообщение, содержащее код подтверждения операции. Код содержит 6 символов. Введите полученный код:',
      again: 'Введен неверный код подтверждения. Повторите попытку еще раз:',
      // The system gives its reasons in an answer: a request that has failed knows none.
      send: (proof) =>
        this.#sbp.setDefaultBank({ ...proof, accId: this.account(), agreeRules: true }).catch((error: unknown) => {
          throw isSilent(error) ? error : { errorText: notSet };
        }),
      refusal,
      failed: async (error) => {
        if (!isSilent(error)) await this.#alerts.showErrorAlert(failureText(error, notSet));
      },
    });
  }
}
