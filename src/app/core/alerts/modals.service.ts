import { Injectable, inject, type Type } from '@angular/core';
import { visiblePages } from '../navigation/covered';
import { ModalController } from '../navigation/overlay-controllers';
import { Subject } from 'rxjs';
import { NavigationService } from '../navigation/navigation.service';

/** Opens components as modal windows and hands their results back. */
@Injectable({ providedIn: 'root' })
export class ModalsService {
  readonly #modalController = inject(ModalController);
  readonly #navigation = inject(NavigationService);

  /** The open windows, the newest last. */
  modals: HTMLIonModalElement[] = [];
  /** Whether any window is open. */
  readonly modalOpen = new Subject<boolean>();

  /** Opens a window and delivers what it was closed with: nothing when it was closed without an answer. */
  async showModal<T>(component: Type<unknown>, props?: object): Promise<T | undefined> {
    const modal = await this.show(component, props);
    return (await modal?.onDidDismiss<T>())?.data;
  }

  /** Nothing opens while the app is being locked. */
  async show(component: Type<unknown>, props: object = {}): Promise<HTMLIonModalElement | undefined> {
    const modal = await this.#modalController.create({
      component,
      componentProps: { ...props },
      htmlAttributes: { 'aria-label': titleInView() },
    });
    if (this.#navigation.locked()) {
      modal.remove();
      return undefined;
    }
    this.modals.push(modal);
    this.modalOpen.next(true);
    void modal.onDidDismiss().then(() => this.#closed(modal));
    await modal.present();
    return modal;
  }

  async closeModals(): Promise<void> {
    await Promise.all(this.modals.map((modal) => modal.dismiss()));
  }

  #closed(modal: HTMLIonModalElement): void {
    this.modals = this.modals.filter((other) => other !== modal);
    this.modalOpen.next(this.modals.length > 0);
  }
}

/** The title of the page in view, by which screen readers announce a window over it. */
const titleInView = (): string | undefined => document.querySelector(`${visiblePages} h1`)?.textContent.trim();
