import { Injectable } from '@angular/core';
import { BehaviorSubject, Subject } from 'rxjs';

export interface AppState {
  readonly isActive: boolean;
  readonly type: 'pause' | 'resume';
}

@Injectable({ providedIn: 'root' })
export class AppHelper {
  readonly appState$ = new Subject<AppState>();
  /** While a sign-in page is shown, the alert of a lost network cannot be closed. */
  readonly blockedNetworkDisconnectedAlert$ = new BehaviorSubject(true);

  listenAppState(): void {
    throw new Error('not built yet');
  }

  showDisconnectedAlert(): Promise<void> {
    return Promise.reject(new Error('not built yet'));
  }

  showConnectedAlert(): Promise<void> {
    return Promise.reject(new Error('not built yet'));
  }

  loadYandexMaps(): void {
    throw new Error('not built yet');
  }

  /** False where an app cannot close itself. */
  static ExitApp(): Promise<boolean> {
    return Promise.resolve(false);
  }
}
