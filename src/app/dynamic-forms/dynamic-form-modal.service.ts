import { inject, Injectable, type Type } from '@angular/core';
import { Subject } from 'rxjs';
import { ModalsService } from '@app/core/alerts/modals.service';

/** The windows that forms open. */
@Injectable({ providedIn: 'root' })
export class DynamicFormModalService {
  readonly #modals = inject(ModalsService);

  readonly modals = new Set<HTMLIonModalElement>();
  readonly modalOpen = new Subject<boolean>();
  /** What each window was closed with. */
  readonly modalData = new Subject<unknown>();

  #busy = 0;

  /** True from the tap, before the window has appeared, until the last window has closed. */
  get isBusy(): boolean {
    return this.#busy > 0;
  }

  /** None opens while the app is being locked. */
  async show(component: Type<unknown>, props: object): Promise<HTMLIonModalElement | undefined> {
    const modal = await this.#modals.show(component, props);
    // The window may have been closed while it was still opening.
    if (!modal?.isConnected) return undefined;
    modal.classList.add('modal-form-container');
    this.modals.add(modal);
    this.modalOpen.next(true);
    void modal.onDidDismiss<unknown>().then(({ data }) => {
      this.modals.delete(modal);
      this.modalOpen.next(this.modals.size > 0);
      this.modalData.next(data);
    });
    return modal;
  }

  /** Delivers what the window was closed with. */
  async showModal(component: Type<unknown>, props: object): Promise<unknown> {
    this.#busy++;
    try {
      const modal = await this.show(component, props);
      return (await modal?.onDidDismiss<unknown>())?.data;
    } finally {
      this.#busy--;
    }
  }

  /** @spare */
  async closeModals(): Promise<void> {
    await Promise.all([...this.modals].map((modal) => modal.dismiss()));
  }
}
