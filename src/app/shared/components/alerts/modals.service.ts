import { Injectable, inject, type Type } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';
import { Subject } from 'rxjs';

/** Opens components as modal windows and hands their results back. */
@Injectable({ providedIn: 'root' })
export class ModalsService {
  readonly #controller = inject(ModalController);

  /** Everything opened since the last `closeModals`. */
  modals: HTMLIonModalElement[] = [];
  readonly modalOpen = new Subject<boolean>();
  /** What the windows answer. A window may put its answer here itself before it closes. */
  readonly modalData = new Subject<unknown>();

  /** Opens a window and delivers what it was closed with: nothing when it was closed without an answer. */
  async showModal<T>(component: Type<unknown>, props?: object): Promise<T | undefined> {
    const modal = await this.show(component, props);
    return (await modal.onDidDismiss<T>()).data;
  }

  async show(component: Type<unknown>, props: object = {}): Promise<HTMLIonModalElement> {
    const modal = await this.#controller.create({ component, componentProps: { ...props } });
    this.modals.push(modal);
    this.modalOpen.next(true);
    void modal.onDidDismiss().then(({ data }) => {
      this.modalData.next(data);
      this.modalOpen.next(false);
    });
    await modal.present();
    return modal;
  }

  async closeModals(): Promise<void> {
    const open = this.modals;
    this.modals = [];
    await Promise.all(open.map((modal) => modal.dismiss()));
    this.modalOpen.next(false);
  }
}
