import { InjectionToken, inject } from '@angular/core';
import type { CreatedDocument } from '@app/core/confirm/confirm.types';
import { RurService } from '@app/payment/rur.service';
import { SelffreeService } from '@app/payment/selffree.service';
import { AdditionalCardService } from '@app/products/additional-card/additional-card.service';
import { SbpService } from '@app/sbp/sbp.service';
import { DocumentService } from '../document.service';
import type { PaymentKind, SbpSubSettings } from '../documents.types';

/** Makes a document of what the payment screen gave as `params`. */
type Creator = (params: object) => Promise<CreatedDocument>;

export type PaymentCreators = { readonly [Kind in PaymentKind]?: Creator } & {
  /** Binds the account to the shop whose code was scanned. */
  readonly binding?: (params: object, code: object, settings: SbpSubSettings) => Promise<CreatedDocument>;
};

/** How a document of each kind is created. Every payment that goes through the confirmation page has its row here. */
export const PAYMENT_CREATORS = new InjectionToken<PaymentCreators>('payment creators', {
  factory: () => {
    const additional = inject(AdditionalCardService);
    const documents = inject(DocumentService);
    const rur = inject(RurService);
    const sbp = inject(SbpService);
    const selffree = inject(SelffreeService);
    return {
      selffree: (params) => selffree.createSelffree(params),
      rur: (params) => rur.createRur(params),
      myself: (params) => additional.openAdditionalCard(params),
      selfconv: (params) => documents.loadSelfconvData(params),
      sbp: () => sbp.createDoc(sbp.docData!),
      'sbp-qr': (params) => sbp.updateSbpQrDoc(params),
    };
  },
});
