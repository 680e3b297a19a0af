import { inject, Injectable } from '@angular/core';
import { openOutside } from '@app/platform/browser';
import { files } from '@app/platform/files';
import { BehaviorSubject } from 'rxjs';
import { PrefixedApiService } from '../api/prefixed-api.service';
import { CustomerSession } from '../customer/customer-session';
import { ConfigUtilService } from './config-util.service';

/** Files for the form engine's screens, as browsers take them. */
@Injectable({ providedIn: 'root' })
export class FileDownloadService {
  readonly #api = inject(PrefixedApiService);
  readonly #util = inject(ConfigUtilService);

  /** Payment data that has arrived for a form. */
  readonly paymentData$ = new BehaviorSubject<unknown>(null);

  constructor() {
    inject(CustomerSession).ended$.subscribe(() => this.paymentData$.next(null));
  }

  /** Saves the file, shows it in a new window, or shows its page in the web office. Gives the path at once. */
  getFile(path: string, save = false, fileName = 'file.pdf', open = false): string {
    const office = this.#util.adminConfig?.persURL;
    if (save) void this.#load(path, (data) => files.download(fileName, data));
    else if (open) void this.#load(path, (data) => window.open(URL.createObjectURL(data)));
    else if (office) void openOutside(office + path);
    return path;
  }

  async #load(path: string, show: (data: Blob) => unknown): Promise<void> {
    try {
      show(await this.#api.get<Blob>(path, { responseType: 'blob' }));
    } catch (error) {
      console.debug('A file did not come', error);
    }
  }
}
