import { Injectable, inject } from '@angular/core';
import { isNativeBridgeAvailable } from '@app/platform/native';
import { pinnedHttp } from '@app/platform/pinned-http';
import { CustomerSession } from '../customer/customer-session';
import { BrowserHttpAdapter } from './browser-http-adapter';
import type { HttpAdapter } from './http.types';
import { NativeHttpAdapter } from './native-http-adapter';

@Injectable({ providedIn: 'root' })
export class HttpService {
  readonly http: HttpAdapter = isNativeBridgeAvailable() ? new NativeHttpAdapter() : new BrowserHttpAdapter();

  constructor() {
    inject(CustomerSession).ended$.subscribe(() => void pinnedHttp.clearCookies());
  }
}
