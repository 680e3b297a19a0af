import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import type { ApiErrorBody } from '@app/core/api/api.types';
import { controlSignals } from '@app/core/forms/control-signals';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { FormInputComponent } from '@app/shared/components/form-input/form-input.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { oneAtATime } from '@app/core/loader/one-at-a-time';
import { PasswordService } from '../password.service';
import { NewPasswordComponent } from '../shared/new-password.component';

/** The bank doesn't know the password that was typed as the current one. */
const wrongOldPassword = '1018';

@Component({
  selector: 'app-password-change',
  imports: [ButtonBlockComponent, FormInputComponent, NewPasswordComponent, ReactiveFormsModule],
  template: `
    <app-button-block buttonText="Сохранить" height100 [buttonDisabled]="disabledButton()" (buttonClicked)="save()">
      <div class="fields">
        <div>
          <app-form-input label="Текущий пароль" type="password" describedBy="wrong-old" [formControl]="oldPassword" />
          <small role="alert" id="wrong-old">{{ wrongOld() }}</small>
        </div>
        <app-new-password (confirmed)="save()" />
      </div>
    </app-button-block>
  `,
  styles: `
    .fields {
      display: grid;
      gap: 14px;
      padding: 16px 16px 32px;
    }
    small {
      display: block;
      padding-top: 8px;
      color: var(--app-red);
      font: var(--app-type-note);
    }
    small:empty {
      display: none;
    }
  `,
})
export class PasswordChangeComponent {
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #service = inject(PasswordService);

  protected readonly oldPassword = new FormControl('', { nonNullable: true, validators: Validators.required });
  readonly #old = controlSignals(this.oldPassword);
  protected readonly wrongOld = signal('');
  protected readonly fresh = viewChild.required(NewPasswordComponent);
  protected readonly disabledButton = computed(() => !this.#old.valid() || !!this.wrongOld() || !this.fresh().ready());

  constructor() {
    this.oldPassword.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.wrongOld.set(''));
  }

  protected readonly save = oneAtATime(async () => {
    if (this.disabledButton()) return;
    try {
      if (await this.#here(this.#loader.during(this.#change()))) {
        void this.#loader.showToast('Пароль успешно изменен!', 3000, 'success');
        await this.#navigation.back();
      }
    } catch (error) {
      const isWrongOld = String((error as ApiErrorBody | null)?.errorCode) === wrongOldPassword;
      if (isWrongOld) this.wrongOld.set('Неверный текущий пароль');
      else await this.#alerts.showFailure(error, okCyrillicSmall);
    }
  });

  async #change(): Promise<boolean> {
    const password = await this.fresh().accepted();
    return !!password && (await this.#service.changePassword(this.oldPassword.value, password));
  }
}
