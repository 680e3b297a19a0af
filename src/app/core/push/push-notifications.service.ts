import { Injectable } from '@angular/core';
import { BehaviorSubject, NEVER, type Observable } from 'rxjs';
import type { PushDevice, PushGroup, PushHistoryItem } from './push.types';

const later = (): Promise<never> => Promise.reject(new Error('not built yet'));

/** Between the app and the phone's push plug-in: registration, opened pushes, their history and the unread count. */
@Injectable({ providedIn: 'root' })
export class PushNotificationsService {
  /** The app runs inside its native shell. */
  readonly isNative: boolean = false;
  /** Set by the chat once it listens to its messages. */
  messageSubscription = false;
  /** A push about the chat was opened before the customer had signed in. */
  chatWaits = false;

  readonly notificationsList$ = new BehaviorSubject<PushGroup[] | undefined>(undefined);
  readonly unreadCount$ = new BehaviorSubject<number | undefined>(undefined);
  readonly pushDelivered$ = new BehaviorSubject<{ id: string } | undefined>(undefined);

  /** Called once at the start of the app. */
  init(): void {}

  /** Empties the history once for each version of the app. */
  clearPushDb(): Promise<void> {
    return later();
  }

  changeServer(_address: string): Promise<true> {
    return later();
  }

  getDeviceToken(): string {
    return '';
  }

  registrationDevice(_checkPermission = true): Promise<boolean> {
    return later();
  }

  checkDevice(): Promise<PushDevice> {
    return later();
  }

  /** Asks once whether pushes are wanted; later renews the registration. */
  checkFirstLogin(): Promise<void> {
    return later();
  }

  unsubscribeDevice(): Promise<boolean> {
    return later();
  }

  changePushStatus(_cloudId: string, _eventId: string, _status: 'read'): Promise<unknown> {
    return later();
  }

  getNotificationsHistory(_force: boolean, _updateUnread = true): BehaviorSubject<PushGroup[] | undefined> {
    return this.notificationsList$;
  }

  loadHistory(_updateUnread = false): Promise<void> {
    return later();
  }

  filterPushList(_text: string, groups: PushGroup[]): PushGroup[] {
    return groups;
  }

  readAllUnread(): Promise<unknown> {
    return later();
  }

  readAllPush(_entries: readonly PushHistoryItem[]): void {}

  readById(_id: string): Promise<unknown> {
    return later();
  }

  deletePushByIds(_ids: readonly string[]): Promise<unknown> {
    return later();
  }

  deletePushByDate(_date: number | string): Promise<unknown> {
    return later();
  }

  deleteAllPushHistory(): Promise<unknown> {
    return later();
  }

  clearAllNotifications(): Promise<unknown> {
    return later();
  }

  getUnreadCount(): BehaviorSubject<number | undefined> {
    return this.unreadCount$;
  }

  setUnreadCount(count: number): void {
    this.unreadCount$.next(count);
  }

  /** The unread count before each delivered push. */
  onPushDelivered(): Observable<number> {
    return NEVER;
  }

  /** The unread count before each push that was read by opening it. */
  onPushRead(): Observable<number> {
    return NEVER;
  }
}
