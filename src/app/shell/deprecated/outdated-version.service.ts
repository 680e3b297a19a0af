import { Injectable, inject } from '@angular/core';
import { DeviceService, type VersionCheckResult } from '@app/core/app/device.service';
import { AuthService } from '@app/core/auth/auth.service';
import { NavigationService } from '@app/core/navigation/navigation.service';

/** Asks the bank whether it still serves this version. */
@Injectable({ providedIn: 'root' })
export class OutdatedVersion {
  readonly #auth = inject(AuthService);
  readonly #device = inject(DeviceService);
  readonly #navigation = inject(NavigationService);

  #outdated?: VersionCheckResult;

  /** An outdated version ends at its page. Who is signed in by then may be paying: for him the page waits for the lock. */
  async check(): Promise<VersionCheckResult | undefined> {
    const result = this.#outdated ?? (await this.#device.checkVersion().catch(() => undefined));
    if (!result?.isDeprecated) return result;
    this.#outdated = result;
    const isAtWork = this.#auth.checkUserLogon() && !this.#navigation.locked();
    if (!isAtWork) await this.#navigation.endAt('deprecated', { os: result.os });
    return result;
  }
}
