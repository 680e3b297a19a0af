import { Injectable } from '@angular/core';
import { isNativeBridgeAvailable } from '@app/platform/native';
import { BrowserHttpAdapter } from './browser-http-adapter';
import type { HttpAdapter } from './http.types';
import { NativeHttpAdapter } from './native-http-adapter';

@Injectable({ providedIn: 'root' })
export class HttpService {
  readonly http: HttpAdapter = isNativeBridgeAvailable() ? new NativeHttpAdapter() : new BrowserHttpAdapter();
}
