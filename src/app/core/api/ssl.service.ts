import { Injectable, inject } from '@angular/core';
import { AlertController } from '../navigation/overlay-controllers';
import { isNativeBridgeAvailable } from '@app/platform/native';
import { pinnedHttp, tlsRefused, type NativeFailure } from '@app/platform/pinned-http';
import { okCyrillicSmall } from '../utils/button-texts';
import { ApiUrlService } from './api-url.service';

@Injectable({ providedIn: 'root' })
export class SslService {
  readonly #urls = inject(ApiUrlService);
  readonly #alertController = inject(AlertController);

  /** Whether pinning is on, as the testers' switch of the sign-in pages last set it. */
  sslResult = true;

  /** True when the server is now checked against the packaged certificates. */
  setSslPinning(mode: 'pinned' | 'default'): Promise<boolean> {
    return pinnedHttp.setServerTrustMode(mode).then(
      () => mode === 'pinned',
      () => false,
    );
  }

  /** False when the server's certificate is refused; the customer has been told then. */
  async checkSslCertificate(): Promise<boolean> {
    if (!isNativeBridgeAvailable()) return true;
    try {
      await pinnedHttp.request({ method: 'get', url: `${this.#urls.apiUrl}/rest/personal/client_info` });
    } catch (error) {
      if ((error as NativeFailure).status === tlsRefused) {
        await this.#askForUpdate();
        return false;
      }
    }
    return true;
  }

  async #askForUpdate(): Promise<void> {
    const alert = await this.#alertController.create({
      header: 'Внимание',
      subHeader: 'Для того, чтобы продолжить работу в приложении, обновите, пожалуйста, приложение',
      buttons: [okCyrillicSmall],
    });
    await alert.present();
  }
}
