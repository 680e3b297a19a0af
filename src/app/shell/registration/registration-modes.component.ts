import { Component, inject, signal } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { SignInAlerts } from '../login/sign-in-alerts.service';
import { RegistrationPageComponent } from './registration-page.component';
import {
  RegistrationSettingsService,
  type RegistrationModeItem,
  type RegistrationSettings,
} from './registration-settings.service';

/** The choice of how the bank finds the customer: by card, account, contract or phone. */
@Component({
  selector: 'app-registration-modes',
  imports: [LoaderComponent, RegistrationPageComponent, SvgIconComponent],
  template: `
    <app-registration-page>
      @for (item of modes(); track item.id) {
        <button type="button" (click)="selectMode(item)">
          <app-svg-icon [icon]="item.icon" />
          <span>{{ item.title }}</span>
          <app-svg-icon class="chevron" icon="arrow" />
        </button>
      } @empty {
        @if (loading()) {
          <app-loader />
        }
      }
    </app-registration-page>
  `,
  styleUrl: './registration-modes.component.css',
})
export class RegistrationModesComponent {
  readonly #alerts = inject(SignInAlerts);
  readonly #navigation = inject(NavigationService);
  readonly #service = inject(RegistrationSettingsService);
  readonly #here = untilLeft();

  protected readonly loading = signal(true);
  protected readonly modes = signal<readonly RegistrationModeItem[]>([]);
  #settings?: RegistrationSettings;

  constructor() {
    void this.#load();
  }

  selectMode({ id }: RegistrationModeItem): void {
    void this.#navigation.forward('registration/form', { mode: id, settings: this.#settings! });
  }

  async showDisabledMessage(): Promise<void> {
    await this.#alerts.show(
      {
        header: 'Регистрация недоступна',
        message: 'Извините, саморегистрация / восстановление недоступны. Обратитесь\u00a0в\u00a0Банк.',
      },
      'Закрыть',
    );
    await this.#navigation.back();
  }

  async #load(): Promise<void> {
    this.#settings = await this.#here(this.#service.getSettings());
    this.loading.set(false);
    if (this.#settings.enabled) this.modes.set(this.#service.getRegistrationModes(this.#settings));
    else await this.showDisabledMessage();
  }
}
