import { Component, computed, effect, inject, input, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { LongListDirective } from '@app/shared/components/long-list/long-list.directive';
import { NothingHereComponent } from '@app/shared/components/nothing-here/nothing-here.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { CorrespondenceService } from '../correspondence.service';
import type { MailMessage } from '../correspondence.types';

const list = 'other/correspondence-list';
const writing = 'other/correspondence-create';

/** Letters from the bank and to it. */
@Component({
  selector: 'app-correspondence-list',
  imports: [
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    LoadAgainComponent,
    LoaderComponent,
    LongListDirective,
    NothingHereComponent,
    SvgIconComponent,
  ],
  templateUrl: './correspondence-list.component.html',
  styleUrl: './correspondence-list.component.css',
})
export class CorrespondenceListComponent {
  readonly #navigation = inject(NavigationService);
  protected readonly service = inject(CorrespondenceService);

  /** Opens the unread letters that the customer must read. */
  readonly required = input(false);

  /** Another one with each tap on a tab, and after each letter that was sent. */
  protected readonly opened = toSignal(this.service.direction$.pipe(map((direction) => ({ direction }))), {
    requireSync: true,
  });
  protected readonly direction = computed(() => this.opened().direction);
  readonly #inbox = toSignal(this.service.inboxMail$);
  readonly #outbox = toSignal(this.service.outboxMail$);
  readonly #unread = toSignal(this.service.unread$);
  protected readonly mail = computed(() => (this.direction() === 'inbox' ? this.#inbox() : this.#outbox()));
  protected readonly count = computed(() => this.#unread()?.count ?? 0);
  protected readonly idOf = ({ id }: MailMessage): string => id;
  protected readonly sizeOf = (): number => 65;

  /** Each letter opens only once, even if the bank has not saved its read mark. */
  readonly #opened = new Set<string>();

  constructor() {
    this.service.searchMail();
    effect(() => {
      const [inbox, unread] = [this.#inbox(), this.#unread()];
      // The bank takes an open letter for read: the next one waits until he has left it.
      if (!this.required() || this.#navigation.current() !== list) return;
      const letter = unread?.unreadMails
        .filter(({ id, requiredReading }) => requiredReading && !this.#opened.has(id))
        .map(({ id }) => inbox?.find((one) => one.id === id))
        .find(Boolean);
      if (!letter) return;
      this.#opened.add(letter.id);
      untracked(() => this.openMessage(letter));
    });
  }

  protected openMessage(mail: MailMessage): void {
    void this.#navigation.forward('other/correspondence-view', { mail });
  }

  protected createMessage(): void {
    void this.#navigation.forward(writing, {});
  }

  protected answer(original: MailMessage): void {
    void this.#navigation.forward(writing, { original });
  }
}
