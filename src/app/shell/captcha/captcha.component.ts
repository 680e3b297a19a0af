import { Component, type OnInit, computed, inject, input, output, resource, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { HttpService } from '@app/core/api/http.service';
import { toDataUrl } from '@app/platform/base64';
import { FormInputComponent } from '@app/shared/components/form-input/form-input.component';
import { CaptchaService, type CaptchaRecord } from './captcha.service';

export interface CaptchaAnswer {
  captchaAnswer: string;
  captchaEncodedAnswer: string;
}

const infoText = 'Введите код с картинки';
const refreshText = 'Обновить картинку';

/**
 * A picture with a text on it and the field for that text. For the registration it asks the bank for one; at the sign-in
 * ("auth") the page knows its address, and only a new attempt brings another one.
 */
@Component({
  selector: 'app-captcha',
  imports: [FormInputComponent, ReactiveFormsModule],
  template: `
    <div class="row">
      <div class="picture">
        @if (picture(); as address) {
          <img [src]="address" alt="Captcha" />
        } @else if (isMissing()) {
          <p role="alert">Картинка не загрузилась</p>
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
  readonly #http = inject(HttpService).http;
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
  protected readonly picture = computed(() => (this.#auth() ? this.#authImg() : this.#captchaImg()));
  protected readonly isMissing = computed(() =>
    this.#auth() ? this.#authPicture.status() === 'error' : !this.#captcha() && !this.#loading(),
  );
  protected readonly reloadDisabled = computed(() =>
    this.#auth() ? this.disableRefreshLink() && !this.isMissing() : this.#loading(),
  );

  readonly #auth = computed(() => this.captchaMode() === 'auth');
  /** Asked for like the sign-in itself: the web view may not know the bank's certificate, nor the cookies of the attempt. */
  readonly #authPicture = resource({
    params: () => this.captchaUrl() || undefined,
    loader: async ({ params: address }) => toDataUrl(await this.#http.get<Blob>(address, undefined, 'blob')),
  });
  readonly #authImg = computed(() => this.#authPicture.hasValue() && this.#authPicture.value());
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
    if (!this.#auth()) void this.loadCaptcha();
    // Nobody can try again before he has filled the form.
    else if (this.disableRefreshLink()) this.#authPicture.reload();
    else this.refreshCaptcha.emit();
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
