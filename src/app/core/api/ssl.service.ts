import { Injectable } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class SslService {
  /** Whether pinning is on, as the testers' switch of the sign-in pages last set it. */
  sslResult = true;

  /** True when the server is now checked against the packaged certificates. */
  setSslPinning(_mode: 'pinned' | 'default'): Promise<boolean> {
    return Promise.reject(new Error('not built yet'));
  }

  /** False when the server's certificate is refused; the customer has been told then. */
  checkSslCertificate(): Promise<boolean> {
    return Promise.reject(new Error('not built yet'));
  }
}
