import { Component, ElementRef, inject, output, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { PushNotificationsService } from '@app/core/push/push-notifications.service';
import type { PushGroup, PushHistoryItem } from '@app/core/push/push.types';
import { isIos } from '@app/platform/native';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { LongListDirective } from '@app/shared/components/long-list/long-list.directive';
import { NothingHereComponent } from '@app/shared/components/nothing-here/nothing-here.component';
import { NotificationsListItemComponent } from './notifications-list-item.component';

type Chosen = Pick<PushHistoryItem, 'id' | 'date'>;

/** The pushes by days, newest first. Opening the list marks them all as read. */
@Component({
  selector: 'app-notifications-list',
  imports: [LoadAgainComponent, LongListDirective, NothingHereComponent, NotificationsListItemComponent],
  template: `
    <section *appLong="let group of list() ?? []; key: dayOf; size: sizeOf">
      @if (group.groupName) {
        <h2>{{ group.groupName }}</h2>
      }
      @for (push of group.notifications; track push.id) {
        <app-notifications-list-item [push]="push" [selected]="isSelected(push)" (chosen)="onSelect(push)" />
      }
    </section>
    @if (!list()?.length) {
      @if (list()) {
        <app-nothing-here icon="notification">Уведомлений нет</app-nothing-here>
      } @else if (failed()) {
        <app-load-again (again)="open()" />
      }
    }
  `,
  styles: `
    :host {
      display: block;
      height: 100%;
      overflow: hidden auto;
    }
    :host(.additional-padding) {
      padding-bottom: calc(42px + 88 * var(--app-letter-px) + var(--app-home));
    }
    h2 {
      margin: 16px 16px 4px;
      color: var(--app-ink-2);
      font: var(--app-type-tab);
    }
    app-notifications-list-item {
      display: block;
    }
  `,
  host: { '[class.additional-padding]': 'selected().length > 0' },
})
export class NotificationsListComponent {
  readonly #host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  readonly #loader = inject(LoaderControlService);
  readonly #pushes = inject(PushNotificationsService);

  /** Whether something is chosen. */
  readonly deleteButtons = output<boolean>();

  protected readonly list = signal<readonly PushGroup[] | undefined>(undefined);
  protected readonly selected = signal<readonly Chosen[]>([]);
  /** The history can't be shown, because the customer's record did not load. */
  protected readonly failed = signal(false);
  protected readonly dayOf = ({ groupName }: PushGroup): string => groupName;
  protected readonly sizeOf = ({ notifications }: PushGroup): number => 40 + 72 * notifications.length;
  #originalList?: readonly PushGroup[];

  constructor() {
    this.#pushes.notificationsList$.pipe(takeUntilDestroyed()).subscribe((groups) => this.#take(groups));
    void this.open();
  }

  protected isSelected({ id }: PushHistoryItem): boolean {
    return this.selected().some((one) => one.id === id);
  }

  onSelect({ id, date }: PushHistoryItem): void {
    const others = this.selected().filter((one) => one.id !== id);
    this.#select(others.length < this.selected().length ? others : [...others, { id, date }]);
  }

  async deleteSelected(): Promise<void> {
    const chosen = this.selected();
    await this.#delete(() =>
      isIos()
        ? Promise.all(chosen.map(({ date }) => this.#pushes.deletePushByDate(date)))
        : this.#pushes.deletePushByIds(chosen.map(({ id }) => id)),
    );
  }

  async deleteAll(): Promise<void> {
    await this.#delete(() => this.#pushes.deleteAllPushHistory());
  }

  search(text: string): void {
    this.#host.scrollTo(0, 0);
    this.#select([]);
    const all = this.#originalList;
    if (all) this.list.set(text ? this.#pushes.filterPushList(text, all) : all);
  }

  protected async open(): Promise<void> {
    this.failed.set(false);
    await this.#loader.during(this.#pushes.readAllUnread().then(() => this.#pushes.loadHistory(true)));
    this.failed.set(!this.list());
  }

  async #delete(remove: () => Promise<unknown>): Promise<void> {
    await this.#loader.during(remove());
    this.#select([]);
    await this.#pushes.loadHistory(true);
  }

  #take(groups: readonly PushGroup[] | undefined): void {
    if (!groups) return;
    this.#originalList = groups;
    this.list.set(groups);
    if (!groups.length) return;
    this.#pushes.readAllPush(groups.flatMap(({ notifications }) => notifications));
    void this.#pushes.clearAllNotifications();
  }

  #select(chosen: readonly Chosen[]): void {
    this.selected.set(chosen);
    this.deleteButtons.emit(chosen.length > 0);
  }
}
