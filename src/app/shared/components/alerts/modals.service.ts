import { Injectable, inject, type Type } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';
import { Subject } from 'rxjs';
import { NavigationService } from '@app/core/navigation/navigation.service';

/** Opens components as modal windows and hands their results back. */
@Injectable({ providedIn: 'root' })
export class ModalsService {
  readonly #controller = inject(ModalController);
  readonly #navigation = inject(NavigationService);

  /** Those that are open, the newest last. */
  modals: HTMLIonModalElement[] = [];
  /** Whether any is open. */
  readonly modalOpen = new Subject<boolean>();
  /** What the windows answer. A window may put its answer here itself before `closeModals`. */
  readonly modalData = new Subject<unknown>();

  #closing = false;

  /** Opens a window and delivers what it was closed with: nothing when it was closed without an answer. */
  async showModal<T>(component: Type<unknown>, props?: object): Promise<T | undefined> {
    const modal = await this.show(component, props);
    if (!modal) return undefined;
    let answer: unknown;
    const answers = this.modalData.subscribe((data) => {
      if (!this.#closing) answer = data;
    });
    const { data } = await modal.onDidDismiss<unknown>();
    answers.unsubscribe();
    return (data ?? answer) as T | undefined;
  }

  /** Nothing opens while the app is being locked. */
  async show(component: Type<unknown>, props: object = {}): Promise<HTMLIonModalElement | undefined> {
    const modal = await this.#controller.create({ component, componentProps: { ...props } });
    if (this.#navigation.locked()) {
      modal.remove();
      return undefined;
    }
    this.modals.push(modal);
    this.modalOpen.next(true);
    void modal.onDidDismiss().then(({ data }) => this.#closed(modal, data));
    await modal.present();
    return modal;
  }

  async closeModals(): Promise<void> {
    await Promise.all(this.modals.map((modal) => modal.dismiss()));
  }

  #closed(modal: HTMLIonModalElement, data: unknown): void {
    this.modals = this.modals.filter((other) => other !== modal);
    this.#closing = true;
    this.modalData.next(data);
    this.#closing = false;
    this.modalOpen.next(this.modals.length > 0);
  }
}
