import { Component, computed, inject, input, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { steadyEffect } from '@app/core/navigation/steady-effect';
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
    steadyEffect(() => {
      const [inbox, unread, inFront] = [this.#inbox(), this.#unread(), this.#navigation.current()];
      // Never interrupts the writing of a letter.
      if (!this.required() || inFront === writing) return;
      const required = unread?.unreadMails.filter(({ requiredReading }) => requiredReading) ?? [];
      // The next letter waits for the read mark of the one before, or, if that fails, for the return to the list.
      if (inFront !== list && required.some(({ id }) => this.#opened.has(id))) return;
      const next = required.find(({ id }) => !this.#opened.has(id));
      const letter = inbox?.find(({ id }) => id === next?.id);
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
