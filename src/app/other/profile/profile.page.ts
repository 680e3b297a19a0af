import { Component, computed, inject, resource } from '@angular/core';
import { UserDataService } from '@app/core/customer/user-data.service';
import type { ClientInfo } from '@app/core/customer/user-data.types';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { PageComponent } from '@app/shared/components/page/page.component';
import { AvatarBlockComponent } from '../shared/avatar-block.component';
import { PhoneMaskPipe } from './phone-mask.pipe';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'other/profile': undefined;
  }
}

/** The customer's personal data as the bank has them. */
@Component({
  selector: 'page-profile',
  imports: [AvatarBlockComponent, LoadAgainComponent, PageComponent, PhoneMaskPipe],
  template: `
    <app-page title="Профиль" backBtn defaultPadding>
      @if (answer.hasValue() || answer.isLoading()) {
        <app-avatar-block darkText addPhotoButton />
        <dl>
          @if (client().email; as email) {
            <dt>Электронная почта</dt>
            <dd>{{ email }}</dd>
          }
          @if (phone(); as phone) {
            <dt>Номер телефона</dt>
            <dd>{{ phone | phoneMask }}</dd>
          }
        </dl>
      } @else {
        <app-load-again (again)="answer.reload()" />
      }
    </app-page>
  `,
  styles: `
    app-avatar-block {
      padding: 32px 0;
    }
    dl {
      margin: 0;
    }
    dt {
      color: var(--app-ink-2);
      font: var(--app-type-note);
    }
    dd {
      margin: 0 0 20px;
      font: var(--app-type-body);
      overflow-wrap: anywhere;
    }
  `,
})
export class ProfilePage {
  readonly #userData = inject(UserDataService);

  protected readonly answer = resource({ loader: () => this.#userData.getClientInfo() });
  protected readonly client = computed((): ClientInfo => (this.answer.hasValue() ? this.answer.value() : {}));
  protected readonly phone = computed(() => (this.client().unmaskedPhone ?? '').slice(-10));
}
