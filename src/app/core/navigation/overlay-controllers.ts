import { Injectable, Injector, inject, type Type } from '@angular/core';
import type { ModalOptions, OverlayBaseController } from '@ionic/angular/common';
import type { ActionSheetOptions, AlertOptions, LoadingOptions } from '@ionic/core/components';

const ionic = {
  alert: () => import('@ionic/angular/alert-controller').then((m) => m.AlertController),
  loading: () => import('@ionic/angular/loading-controller').then((m) => m.LoadingController),
  modal: () => import('@ionic/angular/modal-controller').then((m) => m.ModalController),
};

/** Preloads the controllers: the alert about a lost network can't be downloaded once the network is gone. */
export async function fetchOverlays(): Promise<void> {
  await Promise.allSettled(Object.values(ionic).map((load) => load()));
}

/** One of Ionic's controllers, downloaded with the first overlay that opens, since the first page has none. */
class LazyController<Options, Overlay> {
  readonly #injector = inject(Injector);
  readonly #load: () => Promise<Type<OverlayBaseController<Options, Overlay>>>;
  #controller?: OverlayBaseController<Options, Overlay>;

  constructor(load: () => Promise<Type<OverlayBaseController<Options, Overlay>>>) {
    this.#load = load;
  }

  async create(options: Options): Promise<Overlay> {
    const type = await this.#load();
    const providers = [{ provide: type, deps: [] }];
    this.#controller ??= Injector.create({ providers, parent: this.#injector }).get(type);
    return this.#controller.create(options);
  }

  /** Closes the overlay in front. */
  async dismiss(data?: unknown, role?: string): Promise<boolean> {
    return !!(await this.#controller?.dismiss(data, role));
  }
}

@Injectable({ providedIn: 'root' })
export class ActionSheetController extends LazyController<ActionSheetOptions, HTMLIonActionSheetElement> {
  constructor() {
    super(() => import('@ionic/angular/action-sheet-controller').then((m) => m.ActionSheetController));
  }
}

@Injectable({ providedIn: 'root' })
export class AlertController extends LazyController<AlertOptions, HTMLIonAlertElement> {
  constructor() {
    super(ionic.alert);
  }
}

@Injectable({ providedIn: 'root' })
export class LoadingController extends LazyController<LoadingOptions, HTMLIonLoadingElement> {
  constructor() {
    super(ionic.loading);
  }
}

@Injectable({ providedIn: 'root' })
export class ModalController extends LazyController<ModalOptions, HTMLIonModalElement> {
  constructor() {
    super(ionic.modal);
  }
}
