import { DestroyRef, Injectable, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationService } from '../navigation/navigation.service';
import { AlertController } from '../navigation/overlay-controllers';
import { closedByApp } from '../navigation/overlays';
import { device } from '@app/platform/device';
import { isIos, isNativeBridgeAvailable } from '@app/platform/native';
import { push, type PushEntry, type PushPayload } from '@app/platform/push';
import { environment } from '@env';
import { BehaviorSubject, Subject, distinctUntilChanged, filter, firstValueFrom, map, type Observable } from 'rxjs';
import { ApiService } from '../api/api.service';
import { AuthService } from '../auth/auth.service';
import { CustomerSession } from '../customer/customer-session';
import { UserDataService } from '../customer/user-data.service';
import type { ClientInfo } from '../customer/user-data.types';
import { LocalStore } from '../storage/local-store.service';
import { SettingsService } from '../storage/settings.service';
import { okLatin } from '../utils/button-texts';
import { isAnswer } from '../utils/errors';
import { query } from '../utils/query';
import { isTrue } from '../utils/values';
import { filterPushList, noText, preparePushList } from './push-history';
import type { PushDevice, PushGroup, PushHistoryItem } from './push.types';

type PushId = PushEntry['id'];
type DeliveredPush = PushPayload & { readonly id?: PushId };

const registration = 'rest/personal/notify/xmpp';

/** To the question whether he wants pushes. Who closes it has told neither. */
const answers: Readonly<Record<string, boolean | undefined>> = { yes: true, no: false };

/** Between the app and the phone's push plug-in: registration, opened pushes, their history and the unread count. */
@Injectable({ providedIn: 'root' })
export class PushNotificationsService {
  readonly #api = inject(ApiService);
  readonly #auth = inject(AuthService);
  readonly #alertController = inject(AlertController);
  readonly #destroyRef = inject(DestroyRef);
  readonly #navigation = inject(NavigationService);
  readonly #phoneSettings = inject(SettingsService);
  readonly #store = inject(LocalStore);
  readonly #userData = inject(UserDataService);

  /** The app runs on a phone that may get pushes. */
  readonly isNative = isNativeBridgeAvailable() && push.isAvailable();
  /** Testers play the plug-in in a browser. */
  readonly isAvailable = this.isNative || (!isNativeBridgeAvailable() && !environment.production);
  /** An Android phone gets its pushes through Google's services, and this one has none. */
  readonly lacksServices = signal(false);
  /** @spare */
  readonly pushPlugin = push;
  /** Set by the chat once it listens to its messages. */
  messageSubscription = false;
  /** The customer has opened a push about the chat, and has not been led there yet. */
  readonly chatWaits$ = new BehaviorSubject(false);

  readonly notificationsList$ = new BehaviorSubject<readonly PushGroup[] | undefined>(undefined);
  readonly unreadCount$ = new BehaviorSubject<number | undefined>(undefined);
  readonly pushDelivered$ = new BehaviorSubject<DeliveredPush | undefined>(undefined);

  readonly #read$ = new Subject<PushId>();
  /** Read pushes of which the bank is still to be told. */
  #unreported = new Map<PushId, PushHistoryItem>();
  #started = false;
  #token = '';

  constructor() {
    inject(CustomerSession).ended$.subscribe(() => {
      this.notificationsList$.next(undefined);
      this.unreadCount$.next(undefined);
      this.chatWaits$.next(false);
      this.#unreported = new Map();
    });
  }

  /** Called once at the start of the app. On iOS the plug-in asks for permission, so the customer is asked before. */
  async init(): Promise<void> {
    if (!this.isAvailable) return;
    if (!isIos() || !this.isNative || (await this.#phoneSettings.getSetting('firstPushAlert'))) this.#start();
  }

  /** Empties the history once for each version of the app. */
  async clearPushDb(): Promise<void> {
    if (!this.isNative) return;
    const version = environment.appVersion;
    if (await this.#store.get(version)) return;
    await Promise.all([this.#ask(push.clearAllNotifications), this.deleteAllPushHistory()]);
    await this.#store.set(version, true);
  }

  async changeServer(address: string): Promise<true> {
    await this.#ask(() => push.serverChanged(address));
    return true;
  }

  getDeviceToken(): string {
    return this.#token;
  }

  async registrationDevice(checkPermission = true): Promise<boolean> {
    if (!this.isAvailable) return false;
    if (!this.#started) this.#start();
    try {
      if (checkPermission && !(await push.hasPermission().catch(() => false))) {
        await this.#show({
          header: 'PUSH-уведомления не разрешены на устройстве',
          subHeader: 'Для включения PUSH-уведомлений включите их в настройках устройства',
        });
        return false;
      }
      const [push_id, device_id, { model }] = await Promise.all([
        this.#receiveToken(),
        this.#auth.getDeviceId(),
        device.info(),
      ]);
      const platform = isIos() ? 'apns' : 'firebase';
      const params = query({ device_id, device_name: model, push_id, platform });
      await this.#api.put(`${registration}/registration_device?${params}`);
      await this.#phoneSettings.setSetting('enableNotification', true);
      return true;
    } catch {
      return false;
    }
  }

  async checkDevice(): Promise<PushDevice> {
    if (!this.isAvailable) return { registered: false };
    try {
      const [push_id, device_id] = await Promise.all([this.#receiveToken(), this.#auth.getDeviceId()]);
      const uri = `${registration}/check_device?${query({ device_id, push_id })}`;
      const answer = await this.#api.get<{ device_name?: string; platform?: string; registered?: unknown }>(uri);
      const { device_name: deviceName, platform, registered } = answer;
      return { deviceName, platform, registered: isTrue(registered) };
    } catch {
      return this.lacksServices() ? { registered: false } : { registered: false, failed: true };
    }
  }

  /**
   * Asks who is new on this phone whether he wants pushes here, and waits for the answer. Later calls renew the
   * registration in the background.
   */
  async checkFirstLogin(): Promise<void> {
    if (!this.isNative || this.lacksServices()) return;
    const id = await this.#getClientId();
    if (!id) return;
    const asked = await this.#phoneSettings.getSetting('firstPushAlert');
    if (asked === true) await this.#phoneSettings.setSetting('firstPushAlert', id);
    if (asked === true || asked === id) {
      void this.#renewRegistration();
      return;
    }
    const question = await this.#show({
      header: 'PUSH-уведомления',
      subHeader: 'Разрешить устройству принимать PUSH-уведомления?',
      buttons: [
        { text: 'Нет', role: 'no' },
        { text: 'Да', role: 'yes' },
      ],
    });
    const { role } = await question.onDidDismiss();
    // The lock or a link came before his answer: he is asked again.
    if (role === closedByApp) return;
    await this.#phoneSettings.setSetting('firstPushAlert', id);
    // Whatever becomes of this attempt to register: each sign-in repeats it until the bank knows the phone.
    await this.#phoneSettings.setSetting('enableNotification', answers[role ?? '']);
    if (role === 'yes') void this.registrationDevice();
    // He may have said yes before somebody else had this phone.
    else if (asked) void this.#endRegistration();
  }

  async unsubscribeDevice(): Promise<boolean> {
    try {
      const params = query({ device_id: await this.#auth.getDeviceId() });
      await this.#api.delete(`${registration}/unsubscribe_device?${params}`);
      return true;
    } catch {
      return false;
    }
  }

  changePushStatus(cloud_id: string, event_id: string, push_status: 'read'): Promise<unknown> {
    return this.#api.post('public/json?service=push_status', { cloud_id, event_id, push_status });
  }

  getNotificationsHistory(force: boolean, updateUnread = true): BehaviorSubject<readonly PushGroup[] | undefined> {
    if (force || !this.notificationsList$.value) void this.loadHistory(updateUnread);
    return this.notificationsList$;
  }

  async loadHistory(updateUnread = false): Promise<void> {
    if (!(await this.#openHistory())) return;
    const entries = await this.#entries(push.getAllPushHistory);
    if (updateUnread) this.setUnreadCount(entries.filter(({ readed }) => readed === 0).length);
    this.notificationsList$.next(preparePushList(entries));
  }

  readonly filterPushList = filterPushList;

  async readAllUnread(): Promise<unknown> {
    return (await this.#openHistory()) && this.#markRead(await this.#entries(push.getPushNotReaded));
  }

  /**
   * Reports the pushes to the bank as read, unless it knows: one after another, since there may be hundreds, and other
   * requests would wait.
   */
  readAllPush(entries: readonly PushHistoryItem[]): void {
    const isReporting = this.#unreported.size > 0;
    for (const entry of entries) this.#unreported.set(entry.id, entry);
    if (!isReporting) void this.#reportAll(this.#unreported);
  }

  async readById(id: PushId): Promise<unknown> {
    return this.#markRead([await push.getPushById(id)]);
  }

  deletePushByIds(ids: readonly PushId[]): Promise<unknown> {
    return this.#change(() => push.deletePushHistoryById(ids));
  }

  deletePushByDate(date: PushEntry['date']): Promise<unknown> {
    return this.#ask(() => push.deletePushByDate(date));
  }

  deleteAllPushHistory(): Promise<unknown> {
    return this.#change(push.deleteAllPushHistory);
  }

  /** Empties the phone's own list, once the history holds what stands there. */
  clearAllNotifications(): Promise<unknown> {
    return this.#ask(async () => {
      await push.keepDelivered();
      await push.clearAllNotifications();
    });
  }

  getUnreadCount(): BehaviorSubject<number | undefined> {
    return this.unreadCount$;
  }

  setUnreadCount(count: number): void {
    this.unreadCount$.next(count);
  }

  /** The unread count before each delivered push. */
  onPushDelivered(): Observable<number> {
    const delivered$ = this.pushDelivered$.pipe(filter((delivered) => delivered !== undefined));
    return this.#countAt(delivered$.pipe(map(({ id }) => id)));
  }

  /** The unread count before each push that was read by opening it. */
  onPushRead(): Observable<number> {
    return this.#countAt(this.#read$).pipe(filter((count) => count > 0));
  }

  #countAt(ids$: Observable<PushId | undefined>): Observable<number> {
    return ids$.pipe(
      distinctUntilChanged(),
      map(() => this.unreadCount$.value ?? 0),
    );
  }

  #start(): void {
    this.#started = true;
    void this.#ask(() => this.#receiveToken());
    push.opened$
      .pipe(takeUntilDestroyed(this.#destroyRef))
      .subscribe({ next: (opened) => void this.#open(opened), error: report });
    push.delivered$.pipe(takeUntilDestroyed(this.#destroyRef)).subscribe({
      next: (delivered) => this.pushDelivered$.next({ ...delivered, id: delivered.event_id }),
      error: report,
    });
  }

  /** The customer has tapped a push. */
  async #open({ event_id, cloud_id, aps, title, body }: PushPayload): Promise<void> {
    if ((await this.#phoneSettings.getSetting('enableNotification')) === false) return;
    // After five minutes the lock falls as he comes back, and would close the alert. Once it has fallen, no PIN is left.
    if (this.#auth.checkUserLogon() && this.#navigation.locked())
      await firstValueFrom(this.#auth.userPassword$.pipe(filter((pin) => !pin)));
    const header = isIos() ? aps?.alert?.title : title || body || noText;
    await this.#show({ header, message: isIos() ? aps?.alert?.body : body });
    if (event_id) {
      void this.readById(event_id).catch(report);
      this.#read$.next(event_id);
    }
    if (!isIos() && header === 'Сообщение из чата') this.chatWaits$.next(true);
    if (event_id && (await this.#reportRead(cloud_id, event_id))) await this.#keepReported(event_id);
  }

  async #reportAll(queue: Map<PushId, PushHistoryItem>): Promise<void> {
    const history = await this.#entries(push.getAllPushHistory);
    const known = new Set(history.filter(({ reported }) => reported).map(({ id }) => id));
    for (const [id, { cloud_id, event_id }] of queue) {
      // The next customer, or nobody, would sign what is left.
      if (queue !== this.#unreported || !this.#auth.checkUserLogon()) break;
      if (known.has(id)) continue;
      // The rest waits until he looks at the history again.
      if (!(await this.#reportRead(cloud_id, event_id))) break;
      // At once: he may end the app long before the last of hundreds.
      await this.#keepReported(id);
    }
    queue.clear();
  }

  /** False: the bank has not answered. What it refuses, it would refuse again. */
  async #reportRead(cloudId?: string, eventId?: string): Promise<boolean> {
    if (![cloudId, eventId].every((id) => id && id !== '(null)')) return true;
    try {
      await this.changePushStatus(cloudId!, eventId!, 'read');
      return true;
    } catch (error) {
      report(error);
      return isAnswer(error);
    }
  }

  #keepReported(id: PushId): Promise<void> {
    return push.updatePushHistory([{ id, reported: true }]).catch(report);
  }

  async #receiveToken(): Promise<string> {
    if (!this.#token) {
      const token = await push.getToken();
      this.lacksServices.set(!token);
      if (!token) throw new Error('This phone gets no pushes');
      this.#token = token;
    }
    return this.#token;
  }

  async #endRegistration(): Promise<void> {
    // Who had this phone before may have left it by the PIN page, and nobody can end his registration any more. This goes
    // first, since the app may be closed before the bank answers.
    await this.#ask(push.forgetToken);
    if ((await this.checkDevice()).registered) await this.unsubscribeDevice();
    if (!isIos()) this.#token = '';
  }

  async #getClientId(): Promise<string | undefined> {
    return (await this.#userData.getClientInfo().catch((): ClientInfo => ({}))).id;
  }

  async #renewRegistration(): Promise<void> {
    if (!(await this.#phoneSettings.getSetting('enableNotification'))) return;
    const { registered } = await this.checkDevice();
    if (!registered && (await push.hasPermission(false).catch(() => false))) await this.registrationDevice(false);
  }

  /**
   * Whether the phone's push history belongs to the signed-in customer; false while he is unknown. Another customer's
   * history is deleted first, and one without an owner is taken over. Then it gets what came while the app was closed.
   */
  async #openHistory(): Promise<boolean> {
    if (!this.#auth.checkUserLogon()) return false;
    const id = await this.#getClientId();
    if (!id) return false;
    const owner = await this.#phoneSettings.getSetting('pushHistoryOwner');
    if (owner && owner !== id) {
      let isEmpty = false;
      await this.#ask(async () => {
        await push.deleteAllPushHistory();
        await push.clearAllNotifications();
        isEmpty = true;
      });
      this.notificationsList$.next(undefined);
      this.setUnreadCount(0);
      // The phone's own list may still hold the other customer's.
      if (!isEmpty) return true;
    }
    if (owner !== id) await this.#phoneSettings.setSetting('pushHistoryOwner', id);
    await this.#ask(push.keepDelivered);
    return true;
  }

  #markRead(entries: readonly PushEntry[]): Promise<unknown> {
    return this.#change(() => push.updatePushHistory(entries.map(({ id }) => ({ id, readed: 1 }))));
  }

  async #change(action: () => Promise<unknown>): Promise<unknown> {
    return this.#ask(async () => {
      await action();
      await this.loadHistory();
    });
  }

  async #entries(read: () => Promise<PushEntry[]>): Promise<PushEntry[]> {
    const entries = await this.#ask(read);
    return Array.isArray(entries) ? entries : [];
  }

  /** Calls the plug-in and returns a failure as the result: no caller could do anything about it. */
  async #ask(action: () => Promise<unknown>): Promise<unknown> {
    if (!this.isAvailable) return true;
    try {
      return await action();
    } catch (error) {
      report(error);
      return error;
    }
  }

  async #show(options: Parameters<AlertController['create']>[0]): Promise<HTMLIonAlertElement> {
    const alert = await this.#alertController.create({ buttons: [okLatin], ...options });
    await alert.present();
    return alert;
  }
}

const report = (error: unknown): void => console.debug('push', error);
