import {
  Component,
  Injector,
  type OnInit,
  computed,
  inject,
  input,
  runInInjectionContext,
  viewChild,
} from '@angular/core';
import type { FormGroup } from '@angular/forms';
import { controlSignals, type ControlSignals } from '@app/core/forms/control-signals';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { okLatin } from '@app/core/utils/button-texts';
import { failureText } from '@app/core/utils/errors';
import { conformToMask } from '@app/core/utils/masks';
import { attemptsNote } from '@app/core/utils/words';
import { AgreeRulesComponent } from '@app/documents/shared/agree-rules/agree-rules.component';
import { PaymentFormComponent } from '@app/documents/shared/payment-form/payment-form.component';
import { codeInput } from '@app/core/alerts/alerts.service';
import type { AlertValues } from '@app/core/alerts/alerts.types';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { oneAtATime } from '@app/core/loader/one-at-a-time';
import { CaptchaComponent, type CaptchaAnswer } from '../captcha/captcha.component';
import { SignInAlerts } from '../login/sign-in-alerts.service';
import { RegistrationConfirmService, given, type RefusedCode } from './registration-confirm.service';
import { RegistrationOutcome } from './registration-outcome.service';
import { RegistrationPageComponent } from './registration-page.component';
import { RegistrationPersonalService, cardMask, type RegistrationAnswer } from './registration-personal.service';
import type { RegistrationSettings } from './registration-settings.service';

type Answer = 'cancel' | 'send' | 'resend' | 'login';

const codeWasSent = 'На ваш номер телефона отправлено сообщение с одноразовым SMS-паролем для подтверждения операции';

/** The personal data by which the bank finds the customer, and the code that proves his phone. */
@Component({
  selector: 'app-registration-form',
  imports: [AgreeRulesComponent, ButtonComponent, CaptchaComponent, PaymentFormComponent, RegistrationPageComponent],
  templateUrl: './registration-form.component.html',
  styles: `
    app-captcha,
    app-agree-rules {
      display: grid;
      padding: 16px 16px 0;
    }
  `,
})
export class RegistrationFormComponent implements OnInit {
  readonly #alerts = inject(SignInAlerts);
  readonly #confirm = inject(RegistrationConfirmService);
  readonly #injector = inject(Injector);
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #personal = inject(RegistrationPersonalService);
  readonly #outcome = inject(RegistrationOutcome);
  readonly #here = untilLeft();

  readonly mode = input.required<number>();
  readonly settings = input.required<RegistrationSettings>();

  protected readonly registrationPersonal = computed(() =>
    this.#personal.getPersonalForm(this.settings(), this.mode()),
  );
  protected readonly captcha = viewChild(CaptchaComponent);
  protected form!: ControlSignals<FormGroup['value']>;

  ngOnInit(): void {
    const { form } = this.registrationPersonal();
    this.form = runInInjectionContext(this.#injector, () => controlSignals(form));
    // The card scanner delivers bare digits, which need the mask.
    const card = form.get('cardNumber');
    card?.valueChanges.subscribe((typed: string) => {
      const masked = conformToMask(typed ?? '', cardMask);
      if (masked !== typed) card.setValue(masked);
    });
  }

  protected onCaptchaChanged({ captchaAnswer, captchaEncodedAnswer }: CaptchaAnswer): void {
    const { controls } = this.registrationPersonal().form;
    if (!controls['captchaAnswer'] || !controls['captchaEncodedAnswer']) return;
    controls['captchaAnswer'].setValue(captchaAnswer);
    controls['captchaEncodedAnswer'].setValue(captchaEncodedAnswer);
  }

  readonly submit = oneAtATime(async () => {
    const { form } = this.registrationPersonal();
    if (form.invalid) return;
    try {
      const registration = await this.#here(this.#loader.during(this.#personal.submit(form.value)));
      await this.#confirmBySms(registration);
    } catch (error) {
      this.#reloadCaptcha();
      await this.#alerts.show({ header: 'Внимание!', message: failureText(error) });
    }
  });

  /** Asks again until the code is accepted, given up or used up. */
  async #confirmBySms(registration: RegistrationAnswer): Promise<void> {
    let refused: RefusedCode = {};
    for (;;) {
      const { answer, code } = await this.#here(this.#showConfirmAlert(refused));
      if (answer === 'login') {
        await this.#navigation.root('login');
        return;
      }
      if (answer === 'resend') {
        // Refused a new code, for instance because he asks too early, he still has the last one.
        if (await this.#resendSmsCode(registration)) refused = {};
        continue;
      }
      if (answer !== 'send' || !code) break;
      const confirmed = await this.#here(
        this.#loader.during(
          this.#confirm.sendSMSConfirm(registration, code).catch((error: unknown) => ({ refused: error })),
        ),
      );
      if (!('refused' in confirmed)) {
        await this.#goOn(registration, confirmed.login);
        return;
      }
      refused = (confirmed.refused ?? {}) as RefusedCode;
      if (refused.errorMessage || given(refused.authAttemptCount)) continue;
      void this.#outcome.tellFailure(refused);
      break;
    }
    this.#reloadCaptcha();
  }

  async #goOn(data: RegistrationAnswer, login?: string): Promise<void> {
    if (login) {
      await this.#outcome.tellIssued(login);
    } else {
      await this.#navigation.forward('registration/credentials', { data });
      // The picture has served: who steps back needs another one.
      this.#reloadCaptcha();
    }
  }

  async #showConfirmAlert({ errorMessage, authAttemptCount }: RefusedCode): Promise<{ answer: Answer; code?: string }> {
    const usedUp = String(authAttemptCount) === '0';
    const { role, values } = await this.#alerts.ask({
      header: 'Подтверждение',
      message: errorMessage ? errorMessage + (usedUp ? '' : attemptsNote(authAttemptCount).trim()) : codeWasSent,
      inputs: usedUp ? [] : [codeInput('Введите SMS-пароль')],
      buttons: usedUp
        ? [{ text: okLatin, role: 'login' satisfies Answer }]
        : [
            {
              text: 'Отправить повторно',
              role: 'resend' satisfies Answer,
              htmlAttributes: { style: { flexBasis: '100%' } },
            },
            { text: 'Отмена', role: 'cancel' satisfies Answer },
            {
              text: okLatin,
              role: 'send' satisfies Answer,
              // An empty entry would cost an attempt, or the whole registration.
              handler: ({ code }: AlertValues) => !!code?.trim(),
            },
          ],
    });
    return { answer: role as Answer, code: values?.['code'] };
  }

  async #resendSmsCode(registration: RegistrationAnswer): Promise<boolean> {
    try {
      await this.#here(this.#loader.during(this.#confirm.resendSmsCode(registration)));
      return true;
    } catch (error) {
      await this.#alerts.show({ header: 'Внимание!', message: failureText(error, 'Ошибка') });
      return false;
    }
  }

  #reloadCaptcha(): void {
    void this.captcha()?.loadCaptcha();
  }
}
