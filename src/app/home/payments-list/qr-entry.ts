import { inject } from '@angular/core';
import { isSilent } from '@app/core/api/silent-errors';
import { untilLeft } from '@app/core/navigation/until-left';
import { isTruthy } from '@app/core/utils/values';
import { codeIsUseless } from '@app/documents/shared/scanned-codes';
import { existedBinding } from '@app/sbp/shared/existed-binding';
import { QrScanService } from '@app/sbp/shared/qr-scan.service';
import type { QrDataResponse, SbpQrUpdateState } from '@app/sbp/sbp.types';
import type { SbpLinkPayInfo } from '@app/accounts/products.types';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { environment } from '@env';
import type { CatalogueSwitches } from './payments-catalogue';

const { linkHosts } = environment;

/** What only this entry reads: the shop is bound already. */
interface FoundCode extends QrDataResponse {
  isMatchedSbpLegalEntity?: unknown;
  accId?: string;
  sbpTspAccInfo?: SbpLinkPayInfo;
}

const marked = { cssClass: 'sbp-alert' };
const noBinding =
  'Нельзя осуществить привязку счета. Функциональность подписок к ТСП доступна участникам СБП, которые уже предоставили своим клиентам возможность оплаты по QR-коду';

/** Leads from a scanned code, or a link that opened the app, to the screen for it. Each catalogue creates its own. */
export class QrEntry {
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #openExisted = existedBinding();
  readonly #scan = inject(QrScanService);

  async openQRScanner(switches: CatalogueSwitches): Promise<void> {
    const text = await this.#scan.scan(this.#here);
    if (text) await this.getDataFromQRCode(text, switches);
  }

  /** Nothing opens, and nothing is told, when the customer wants another one by then. */
  async getDataFromQRCode(text: string, switches: CatalogueSwitches, isWanted = () => true): Promise<void> {
    const sbpQr = text.includes(linkHosts.sbpQr);
    const sbpSub = text.includes(linkHosts.sbpSubscription);
    if (sbpQr && !switches['SBP/TRANSFER_BY_QRCODE']) return this.#scan.showAlert(codeIsUseless, marked);
    if (sbpSub && !switches['SBP/LINK_PAY']) return this.#scan.showAlert(noBinding, marked);
    const base64QR = this.#scan.encode(text);
    const errorText = sbpQr ? codeIsUseless : noBinding;
    try {
      const found = await this.#here(this.#scan.getDocumentByBase64(base64QR));
      if (isWanted()) await this.#open(found, { base64QR, type: sbpQr ? 'qr' : 'sub', errorText });
    } catch (error) {
      if (isSilent(error) || !isWanted()) return;
      if (sbpQr || sbpSub) return this.#scan.showRefusal(error, errorText);
      const isUsedUp = String((error as { errorCode?: unknown } | null)?.errorCode) === '3121';
      await this.#scan.showAlert(
        this.#scan.getErrorMessage(error),
        isUsedUp ? { header: 'Операция неуспешна!', ...marked } : {},
      );
    }
  }

  #open(found: FoundCode, code: Omit<SbpQrUpdateState, 'message'>): Promise<void> {
    if (isTruthy(found.isMatchedSbpLegalEntity)) return this.#showBinding(found);
    return this.#scan.open(found, code, { isQrTemplate: true });
  }

  async #showBinding({ accId, sbpTspAccInfo, sbpRedirectUrl }: FoundCode): Promise<void> {
    if (!sbpTspAccInfo) return this.#alerts.showFailure(undefined);
    await this.#openExisted({
      item: { ...sbpTspAccInfo, accId, sbpRedirectUrl },
      data: { accId, maxAmount: '' },
    });
  }
}
