import { Injectable, inject } from '@angular/core';
import { ModalsService } from '@app/core/alerts/modals.service';
import type { PinMode } from '../sign-in.types';

/** The change of the PIN, in a window over the screen that asks for it. */
@Injectable({ providedIn: 'root' })
export class ChangePinService {
  readonly #modals = inject(ModalsService);

  /** Done when the window has closed, whatever came of it. */
  async open(): Promise<void> {
    const { PinComponent } = await import('./pin.component');
    const mode: PinMode = 'reRegistration';
    await this.#modals.showModal(PinComponent, { mode });
  }
}
