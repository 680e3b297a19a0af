import { Component, type OnInit, computed, inject, input, output, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { FormInputComponent } from '@app/shared/components/form-input/form-input.component';
import { CaptchaService, type CaptchaRecord } from './captcha.service';

export interface CaptchaAnswer {
  captchaAnswer: string;
  captchaEncodedAnswer: string;
}

const infoText = 'Введите код с картинки';
const refreshText = 'Обновить картинку';

/**
 * A picture with a text on it and the field for that text. For the registration it fetches the picture itself; at the
 * sign-in ("auth") the page knows its address, and only a new attempt brings another one.
 */
@Component({
  selector: 'app-captcha',
  imports: [FormInputComponent, ReactiveFormsModule],
  template: `
    <div class="row">
      <div class="picture">
        @if (picture(); as address) {
          <img [src]="address" alt="Captcha" />
        }
      </div>
      <button type="button" [class.dark]="darkMode()" [disabled]="reloadDisabled()" (click)="reload()">
        {{ refreshMessage() }}
      </button>
    </div>
    <app-form-input [label]="infoMessage()" [darkmode]="darkMode()" [formControl]="answerField" />
  `,
  styleUrl: './captcha.component.css',
})
export class CaptchaComponent implements OnInit {
  readonly #service = inject(CaptchaService);

  readonly captchaMode = input<'registration' | 'auth'>('registration');
  readonly captchaUrl = input('');
  readonly darkMode = input(true);
  readonly disableRefreshLink = input(false);

  readonly changed = output<CaptchaAnswer>();
  readonly refreshCaptcha = output<void>();

  readonly answerField = new FormControl('', { nonNullable: true, validators: Validators.required });

  protected readonly infoMessage = signal(infoText);
  protected readonly refreshMessage = signal(refreshText);
  protected readonly picture = computed(() => (this.#auth() ? this.captchaUrl() : this.#captchaImg()));
  protected readonly reloadDisabled = computed(() => (this.#auth() ? this.disableRefreshLink() : this.#loading()));

  readonly #auth = computed(() => this.captchaMode() === 'auth');
  readonly #captcha = signal<CaptchaRecord | undefined>(undefined);
  readonly #captchaImg = computed(() => this.#captcha() && `data:image/png;base64,${this.#captcha()?.image}`);
  readonly #loading = signal(false);
  #latest = 0;

  constructor() {
    this.answerField.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.#report());
  }

  ngOnInit(): void {
    void this.loadCaptcha();
  }

  reload(): void {
    if (this.#auth()) this.refreshCaptcha.emit();
    else void this.loadCaptcha();
  }

  /** Another picture. The answer to the old one is worth nothing any more. */
  async loadCaptcha(): Promise<void> {
    this.answerField.setValue('');
    if (this.#auth()) return;
    this.#captcha.set(undefined);
    this.#loading.set(true);
    const request = ++this.#latest;
    const record = await this.#service.getCaptcha().catch(() => undefined);
    if (request !== this.#latest) return;
    this.#loading.set(false);
    this.refreshMessage.set(record?.refreshText || refreshText);
    if (!record) return;
    this.infoMessage.set(record.infoMessage || infoText);
    this.#captcha.set(record);
    this.answerField.setValue('');
  }

  #report(): void {
    const record = this.#captcha();
    if (!this.#auth() && !record) return;
    this.changed.emit({
      captchaAnswer: this.answerField.value,
      captchaEncodedAnswer: record?.encodedCaptcha ?? '',
    });
  }
}
