import { Injectable, inject } from '@angular/core';
import { AlertController } from '../navigation/overlay-controllers';
import { BehaviorSubject, Subject, map, merge } from 'rxjs';
import { appState } from '@app/platform/app-state';
import { okCyrillicSmall } from '../utils/button-texts';

export interface AppState {
  readonly isActive: boolean;
  readonly type: 'pause' | 'resume';
}

const closable = { buttons: ['Закрыть'], backdropDismiss: true };

@Injectable({ providedIn: 'root' })
export class AppHelper {
  readonly #alertController = inject(AlertController);

  readonly appState$ = new Subject<AppState>();
  /** While a sign-in page is shown, the alert of a lost network cannot be closed. */
  readonly blockedNetworkDisconnectedAlert$ = new BehaviorSubject(true);

  #listening = false;
  #networkAlert: Promise<HTMLIonAlertElement | undefined> = Promise.resolve(undefined);

  constructor() {
    // The network may go right after the bank has let the customer in: he can close the alert on the page that opens.
    this.blockedNetworkDisconnectedAlert$.subscribe(async () => {
      const alert = await this.#networkAlert;
      if (alert?.buttons.length === 0 && !this.blockedNetworkDisconnectedAlert$.value) Object.assign(alert, closable);
    });
  }

  listenAppState(): void {
    if (this.#listening) return;
    this.#listening = true;
    merge(
      appState.pause$.pipe(map((): AppState => ({ isActive: false, type: 'pause' }))),
      appState.resume$.pipe(map((): AppState => ({ isActive: true, type: 'resume' }))),
    ).subscribe((state) => this.appState$.next(state));
  }

  /** With `blocked` the alert stays until the network is back, with false until the customer taps its button. */
  showDisconnectedAlert(blocked?: boolean): Promise<void> {
    const stays = blocked ?? this.blockedNetworkDisconnectedAlert$.value;
    return this.#showNetworkAlert({
      header: 'Интернет недоступен',
      message: 'Нет подключения к интернету',
      buttons: stays ? [] : closable.buttons,
      backdropDismiss: !stays && blocked === undefined,
    });
  }

  showConnectedAlert(): Promise<void> {
    return this.#showNetworkAlert({
      header: 'Интернет доступен',
      message: 'Доступ к интернету восстановлен',
      buttons: [okCyrillicSmall],
      backdropDismiss: false,
    });
  }

  /** Closes the app. False where an app cannot close itself. */
  static ExitApp(): Promise<boolean> {
    return appState.exit();
  }

  /** Replaces the last network alert, but opens over any other: a prompt for a code must stay open. */
  #showNetworkAlert(options: NonNullable<Parameters<AlertController['create']>[0]>): Promise<void> {
    const last = this.#networkAlert;
    const alert = last.then(async (shown) => {
      // The start, the PIN page and a guard may all tell of the same lost network: the alert must not blink.
      if (shown?.buttons.length === 0 && shown.header === options.header) return Object.assign(shown, options);
      await shown?.dismiss();
      const next = await this.#alertController.create(options);
      await next.present();
      return next;
    });
    this.#networkAlert = alert.catch(() => undefined);
    return alert.then(() => undefined);
  }
}
