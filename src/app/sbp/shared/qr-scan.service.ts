import { Injectable, inject } from '@angular/core';
import type { ApiErrorBody } from '@app/core/api/api.types';
import { isSilent } from '@app/core/api/silent-errors';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { untilLeft } from '@app/core/navigation/until-left';
import { okLatin } from '@app/core/utils/button-texts';
import { isAnswer } from '@app/core/utils/errors';
import { readScanned } from '@app/core/utils/windows-1251';
import { codeIsUseless, ScannedCodes } from '@app/documents/shared/scanned-codes';
import { cameraRefused, qrScanner } from '@app/platform/qr-scanner';
import { AlertsService } from '@app/core/alerts/alerts.service';
import type { AlertOptions } from '@app/core/alerts/alerts.types';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { environment } from '@env';
import type { QrDataResponse, SbpQrUpdateState } from '../sbp.types';

const failures: Readonly<Record<string, string | undefined>> = {
  '3100': 'Оплата по данному QR-коду временно недоступна',
  '3101': 'Не удалось просканировать QR-код. Пожалуйста, попробуйте ещё раз',
  '3102': 'В QR-коде содержится недостаточно данных для оплаты',
  '3121': codeIsUseless,
};

/** From a QR code before the camera to the screen that pays it. */
@Injectable({ providedIn: 'root' })
export class QrScanService {
  readonly #alerts = inject(AlertsService);
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #scans = inject(ScannedCodes);

  /** `here` is the calling screen's `untilLeft()`: what is found after the customer has left opens nothing. */
  async openQRScanner(here: ReturnType<typeof untilLeft>): Promise<void> {
    const text = await this.scan(here);
    if (!text) return;
    try {
      const base64QR = this.encode(text);
      const document = await here(this.getDocumentByBase64(base64QR));
      await this.open(document, { base64QR, type: 'qr', errorText: codeIsUseless });
    } catch (error) {
      if (!isSilent(error)) await this.showAlert(this.getErrorMessage(error));
    }
  }

  /** The text of one code; empty when the customer closes the scanner or refuses the camera, or there is none. */
  async scan(here: ReturnType<typeof untilLeft>): Promise<string> {
    try {
      return readScanned(await here(qrScanner.scan()));
    } catch (error) {
      console.debug('No code was scanned', error);
      // The phone asks him only once: without a word the button would seem dead from then on.
      if (error === cameraRefused) await this.showAlert('Разрешите приложению доступ к камере в настройках телефона');
      return '';
    }
  }

  /** As the bank takes the text of a code or a link. */
  encode(text: string): string {
    return this.trimSbpQrCode(text, btoa(String.fromCharCode(...new TextEncoder().encode(text))));
  }

  /** For most payment links the system wants the Base64 text with one "=" less at its end. */
  trimSbpQrCode(text: string, base64: string): string {
    const isTrimmed = text.includes(environment.linkHosts.sbpQr) && !text.includes('type') && !text.startsWith('bank');
    return isTrimmed ? base64.replace(/=$/, '') : base64;
  }

  async getDocumentByBase64(base64: string): Promise<QrDataResponse> {
    const found = await this.#loader.during(this.#scans.read<QrDataResponse>(base64));
    // For a shop without a way back the bank may send blanks.
    return found.sbpRedirectUrl ? { ...found, sbpRedirectUrl: found.sbpRedirectUrl.trim() || undefined } : found;
  }

  /** Opens the screen that pays the document, or the one that waits until the shop has made a bill. */
  async open(
    document: QrDataResponse,
    code: Omit<SbpQrUpdateState, 'message'>,
    more?: { isQrTemplate: true },
  ): Promise<void> {
    if (document.status?.toLowerCase() !== 'update') await this.navigateByDocType(document, more);
    else await this.#navigation.forward('sbp-qr-payment', { updateState: { ...code, message: document.message } });
  }

  /**
   * Opens the screen that pays the document. A type without a screen of its own goes to the ruble transfer, with
   * `more`.
   */
  navigateByDocType(document: QrDataResponse, more: { isQrTemplate?: true } = {}): Promise<boolean> {
    switch (document.docType) {
      case 'doc_invoice':
      case 'doc_invoice_sbp':
        return this.#navigation.forward('payment/gis-document', { document });
      case 'doc_invoice_qr_sbp':
        return this.#navigation.forward('payment/gis-document-payment', { isSbp: true, isQrSbp: true, document });
      case 'doc_sbp_transferbyqrcode':
        return this.#navigation.forward('sbp-qr-payment', { template: document });
      case 'request_sbp_link_pay':
        return this.#navigation.forward('sbp-sub-create', { template: document });
      default:
        return this.#navigation.forward('rur', { template: document, isScanned: true, ...more });
    }
  }

  getErrorMessage(error: unknown): string {
    const { errorCode } = (error ?? {}) as ApiErrorBody;
    return failures[String(errorCode)] ?? 'Произошла ошибка. Попробуйте выполнить операцию позднее';
  }

  /**
   * Tells why a link could not be looked up. `refusal` is shown only when the bank refused, not for a lost connection.
   */
  showRefusal(error: unknown, refusal: string): Promise<void> {
    if (!isAnswer(error)) return this.#alerts.showFailure(error);
    return this.showAlert(refusal, { cssClass: 'sbp-alert' });
  }

  showAlert(text: string, more: Pick<AlertOptions, 'header' | 'cssClass'> = {}): Promise<void> {
    return this.#alerts.showAlert({
      header: 'Внимание',
      subHeader: text,
      buttons: [{ text: okLatin, role: 'cancel' }],
      ...more,
    });
  }
}
