import { inject, Injectable } from '@angular/core';
import { openOutside } from '@app/platform/browser';
import { BehaviorSubject } from 'rxjs';
import { PrefixedApiService } from '@app/core/api/prefixed-api.service';
import { CustomerSession } from '@app/core/customer/customer-session';
import { AttachmentService } from '@app/core/utils/attachment.service';
import { ConfigUtilService } from './config-util.service';

/** Files that the form engine's screens fetch from the bank. */
@Injectable({ providedIn: 'root' })
export class FileDownloadService {
  readonly #api = inject(PrefixedApiService);
  readonly #attachments = inject(AttachmentService);
  readonly #session = inject(CustomerSession);
  readonly #util = inject(ConfigUtilService);

  /** Payment data that has arrived for a form. */
  readonly paymentData$ = new BehaviorSubject<unknown>(null);

  constructor() {
    this.#session.ended$.subscribe(() => this.paymentData$.next(null));
  }

  /**
   * To `save` and to `open` is the same here: a phone shows the file in its viewer, a browser downloads it. Without
   * either, the path opens in the customer's personal area on the web. Gives the path, or fails.
   */
  async getFile(path: string, save = false, fileName = 'file.pdf', open = false): Promise<string> {
    if (save || open) {
      const data = await this.#session.own(this.#api.get<Blob>(path, { responseType: 'blob' }));
      await this.#attachments.extractAttachment(data, fileName, data.type);
    } else {
      const area = this.#util.adminConfig?.persURL;
      if (!area || !(await openOutside(area + path))) throw new Error('The personal area on the web did not open');
    }
    return path;
  }
}
