import { Injectable, inject } from '@angular/core';
import { ModalsService } from '@app/core/alerts/modals.service';
import type { PinMode } from '../sign-in.types';

/** The entry of the PIN in a window, over the screen that asks for it. */
@Injectable({ providedIn: 'root' })
export class PinWindowService {
  readonly #modals = inject(ModalsService);

  /** Changes the PIN. Done when the window has closed, whatever came of it. */
  async change(): Promise<void> {
    await this.#show('reRegistration');
  }

  /** Whether the customer has proved his PIN to the bank: somebody else may hold the open app. */
  async prove(): Promise<boolean> {
    return (await this.#show('authAfterResume')) === 'return';
  }

  /** Delivers the role with which the window was closed. */
  async #show(mode: PinMode): Promise<string | undefined> {
    const { PinComponent } = await import('./pin.component');
    const modal = await this.#modals.show(PinComponent, { mode });
    return (await modal?.onDidDismiss())?.role;
  }
}
