import { booleanAttribute, Component, inject, input, output, signal } from '@angular/core';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { FormCheckboxComponent } from '@app/shared/components/form-checkbox/form-checkbox.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { SbpService } from '../sbp.service';
import { followedOrders } from './followed-orders';

/**
 * Lets a customer who has not joined fast payments do so in the middle of a payment; for others it shows nothing. Put
 * it on the page while that still loads, hidden with the rest: it asks the bank only once it is created.
 */
@Component({
  selector: 'app-sbp-agreement-checkbox',
  imports: [FormCheckboxComponent, ReactiveFormsModule],
  template: `
    @if (offered()) {
      <app-form-checkbox
        option="Включить переводы через СБП и принять условия обслуживания"
        [formControl]="agreed"
        [url]="rulesUrl()"
        (checked)="setAgreement($event)"
      />
    } @else if (failed()) {
      <p>Не удалось загрузить данные <button type="button" (click)="check()">Повторить</button></p>
    }
  `,
  styles: `
    p {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: 12px;
      margin: 0;
      color: var(--app-red);
      font: var(--app-type-note);
    }
    button {
      flex: none;
      min-height: 44px;
      padding: 0;
      border: 0;
      background: none;
      color: var(--app-green-text);
      font: var(--app-type-body);
      cursor: pointer;
    }
  `,
})
export class SbpAgreementCheckboxComponent {
  readonly #alerts = inject(AlertsService);
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #sbp = inject(SbpService);
  readonly #settings = inject(ServerSettingsService);
  readonly #here = untilLeft();
  readonly #application = followedOrders();

  /** The screen shows by itself that it could not load. */
  readonly failsInSilence = input(false, { transform: booleanAttribute });

  /** Fires once, when the check whether the customer has joined has ended or failed. */
  readonly loaded = output<void>();
  /** Whether the customer may pay. Not emitted while that is unknown. */
  readonly submitEnabled = output<boolean>();

  readonly #failed = signal(false);
  /** It isn't known whether he has joined, until a further `check` succeeds. */
  readonly failed = this.#failed.asReadonly();

  protected readonly offered = signal(false);
  protected readonly rulesUrl = signal<string | undefined>(undefined);
  protected readonly agreed = new FormControl(false);

  constructor() {
    void this.check().then(() => this.loaded.emit());
  }

  async check(): Promise<void> {
    try {
      const [isActive, { agreeRulesUrl }] = await this.#here(
        this.#loader.during(Promise.all([this.#isActive(), this.#sbp.getAgreementSetup()])),
      );
      this.#failed.set(false);
      this.rulesUrl.set(agreeRulesUrl);
      this.offered.set(!isActive);
      this.submitEnabled.emit(isActive);
    } catch (error) {
      this.#failed.set(true);
      if (!this.failsInSilence()) void this.#alerts.showFailure(error);
    }
  }

  protected async setAgreement(agree: boolean): Promise<void> {
    const followed = await this.#application.run({ request: agree, create: () => this.#sbp.setAgreement(agree) });
    if (!followed?.document) {
      this.agreed.setValue(!agree);
      return;
    }
    const { outcome, document } = followed;
    if (outcome === 'success') {
      this.#sbp.agreementSet$.next(agree);
      this.submitEnabled.emit(agree);
    } else if (outcome === 'refused') {
      this.agreed.setValue(!agree);
      await this.#alerts.showInfoAlert(document.declineInfo || 'Заявление на согласие с СБП отказано!');
    } else {
      await this.#alerts.showInfoAlert(
        'Ваше заявление на подключение к СБП в обработке. Попробуйте воспользоваться сервисом позже.',
        'Закрыть',
        () => this.#navigation.root('home', undefined, { animated: true, animationDirection: 'back' }),
      );
    }
  }

  /** The bank may not require the agreement at all. */
  async #isActive(): Promise<boolean> {
    const isAsked = await this.#settings.isEnabledSetting('SERVICES/FL', 'SBP/AGREEMENT');
    return !isAsked || (await this.#sbp.getAgreement()).isActive;
  }
}
