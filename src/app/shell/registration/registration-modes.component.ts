import { Component, computed, inject } from '@angular/core';
import { ScreenLoading, withoutOverlays } from '@app/core/loader/screen-loading';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { SignInAlerts } from '../login/sign-in-alerts.service';
import { RegistrationPageComponent } from './registration-page.component';
import { RegistrationSettingsService, type RegistrationModeItem } from './registration-settings.service';

/** The choice of how the bank finds the customer: by card, account, contract or phone. */
@Component({
  selector: 'app-registration-modes',
  imports: [LoadAgainComponent, LoaderComponent, RegistrationPageComponent, SvgIconComponent],
  template: `
    <app-registration-page>
      @for (item of modes(); track item.id) {
        <button type="button" (click)="selectMode(item)">
          <app-svg-icon [icon]="item.icon" />
          <span>{{ item.title }}</span>
          <app-svg-icon class="chevron" icon="arrow" />
        </button>
      } @empty {
        @if (loading.failed()) {
          <app-load-again (again)="loading.load()" />
        } @else if (!loading.data()) {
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

  protected readonly loading = new ScreenLoading(() => this.#service.getSettings(), {
    ...withoutOverlays,
    show: ({ enabled }) => {
      if (!enabled) void this.showDisabledMessage();
    },
  });
  protected readonly modes = computed(() => {
    const settings = this.loading.data();
    return settings ? this.#service.getRegistrationModes(settings) : [];
  });

  selectMode({ id }: RegistrationModeItem): void {
    void this.#navigation.forward('registration/form', { mode: id, settings: this.loading.data()! });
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
}
