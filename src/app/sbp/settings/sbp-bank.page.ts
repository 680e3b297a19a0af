import { Component, computed, inject, signal } from '@angular/core';
import { isSilent } from '@app/core/api/silent-errors';
import { UserDataService } from '@app/core/customer/user-data.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { getBooleanDocSetting, getDocSetting } from '@app/core/utils/values';
import { ProductsService } from '@app/products/products.service';
import type { ShortProductCard } from '@app/products/products.types';
import { ProductsSliderComponent } from '@app/products/shared/products-slider.component';
import { AlertsService } from '@app/shared/components/alerts/alerts.service';
import { LoaderControlService } from '@app/shared/components/loader/loader-control.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { SbpLogoComponent } from '@app/shared/components/sbp-logo/sbp-logo.component';
import { SbpService } from '../sbp.service';
import type { SbpBankAnswer, SbpIdentifyAnswer } from '../sbp.types';
import { SbpFormComponent } from '../shared/sbp-form.component';
import { ScreenLoading } from '../shared/screen-loading';
import { phoneInFull } from './phone-in-full';
import { systemCode } from './system-code';

const notSet = 'Установка банка по умолчанию не удалась. Повторите операцию позднее.';
const tooManyCodes = 'Установка банка по умолчанию не удалась. Превышено число попыток ввода кода подтверждения';

/** Makes this bank the one that senders are offered first for the customer's phone. */
@Component({
  selector: 'page-sbp-bank',
  imports: [PageComponent, ProductsSliderComponent, SbpFormComponent, SbpLogoComponent],
  template: `
    <app-page backBtn title="Установить банк по умолчанию в СБП" [showLessBg]="loading.mayShow(showsSlider())">
      <app-sbp-form
        [placeholder]="['slider']"
        [state]="loading.state()"
        [buttonText]="result() ? '' : 'Установить'"
        (buttonClicked)="submit()"
        (again)="load()"
      >
        @if (showsSlider()) {
          <app-products-slider shortType fullProductNumberInfo [cards]="products()" (change)="account.set($event)" />
          <p class="caption">Выберите счет для зачисления средств</p>
        }
        <app-sbp-logo noMarginTop />
        @if (result()?.id) {
          <p role="status">
            {{ bankName() }} установлен как банк по умолчанию для номера {{ phone() }} в системе быстрых платежей
          </p>
        } @else {
          <p>Установить {{ bankName() }} как банк по умолчанию для номера {{ phone() }} в системе быстрых платежей</p>
          @if (result()) {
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
  readonly #askCode = systemCode();
  readonly #loader = inject(LoaderControlService);
  readonly #productsService = inject(ProductsService);
  readonly #sbp = inject(SbpService);
  readonly #userData = inject(UserDataService);
  readonly #here = untilLeft();

  protected readonly loading = new ScreenLoading();
  /** Empty where the bank chooses the account itself. */
  protected readonly products = signal<readonly ShortProductCard[]>([]);
  protected readonly account = signal<string | undefined>(undefined);
  protected readonly bankName = signal('');
  protected readonly phone = signal('');
  /** Without an id the system will answer later. */
  protected readonly result = signal<SbpBankAnswer | undefined>(undefined);
  protected readonly showsSlider = computed(() => this.products().length > 0 && !this.result()?.id);

  constructor() {
    super();
    this.load();
  }

  protected load(): void {
    const ask = async () => {
      await this.#sbp.getDefaultBank();
      return Promise.all([this.#userData.getClientInfo(), this.#sbp.getSetDefaultBankProducts()]);
    };
    void this.loading.run(ask, ([client, { accIdProducts, docSettings }]) => {
      const canChoose = getBooleanDocSetting(docSettings, 'SELECT_DEFAULT_SBP_ACCOUNT');
      const products = this.#productsService.prepareProducts(canChoose ? accIdProducts : {});
      this.products.set(this.#productsService.generateShortProductCards(products));
      this.bankName.set(getDocSetting(docSettings, 'BANK_NAME_SET_IN_SBP') || 'Банк');
      this.phone.set(phoneInFull(client));
    });
  }

  protected async submit(): Promise<void> {
    try {
      const sent = await this.#here(this.#loader.during(this.#sbp.identify()));
      if (sent?.err !== '0') return await this.#alerts.showErrorAlert(notSet);
      await this.#setDefaultBank(sent);
    } catch (error) {
      if (isSilent(error)) return;
      await this.#alerts.showErrorAlert((error as { errorText?: string } | null)?.errorText || notSet);
    }
  }

  async #setDefaultBank({ fpMessageId, controlValue }: SbpIdentifyAnswer): Promise<void> {
    const answer = await this.#askCode({
      first:
        'Внимание! Отправлено сообщение, содержащее код подтверждения операции. Код содержит 6 символов. Введите полученный код:',
      again: 'Введен неверный код подтверждения. Повторите попытку еще раз:',
      send: (sbpOtp) =>
        this.#sbp.setDefaultBank({
          ...(this.products().length && { accId: this.account() }),
          sbpFpMessageId: fpMessageId,
          sbpControlValue: controlValue,
          sbpOtp,
          agreeRules: true,
        }),
    });
    if (!answer) return;
    const { sbpRespCode, sbpRespDetail } = answer;
    if (sbpRespCode === 'I00000') this.result.set(answer);
    else if (sbpRespCode === 'I05019') await this.#alerts.showErrorAlert(tooManyCodes);
    else await this.#alerts.showErrorAlert((sbpRespCode === '3011' && sbpRespDetail) || notSet);
  }
}
