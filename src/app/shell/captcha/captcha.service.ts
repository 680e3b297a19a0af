import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';

export interface CaptchaRecord {
  /** PNG data in Base64. */
  image: string;
  /** Sent back beside the answer. */
  encodedCaptcha: string;
  /** Label of the answer field. */
  infoMessage: string;
  refreshText: string;
  emptyAnswerMessage: string;
}

@Injectable({ providedIn: 'root' })
export class CaptchaService {
  readonly #api = inject(ApiService);

  getCaptcha(): Promise<CaptchaRecord> {
    return this.#api.publicGet('rest/public/captcha');
  }
}
