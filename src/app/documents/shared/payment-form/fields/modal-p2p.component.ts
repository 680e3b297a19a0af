import { Component, computed, inject, signal } from '@angular/core';
import { conformToMask, masks, onlyNumber } from '@app/core/utils/masks';
import { isCard } from '@app/core/utils/text';
import { P2pService } from '@app/documents/p2p.service';
import type { P2pCard } from '@app/documents/p2p.types';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { formatMoney } from '@app/shared/pipes/formats';
import { optionsOf } from '../options';
import { beginsWith, cleaned } from './field-text';
import { ModalFieldBase } from './modal-field-base';
import { OptionListComponent, type OptionRow } from './option-list.component';
import { EditorLineComponent } from './editor-line.component';

const newCard: P2pCard = { bin: '0', pay: '0', caption: '', description: 'Новая карта' };

const cardMask = (number: string) => (number.startsWith('6') ? masks.cardMaestro : masks.card19);

/** A card of a card-to-card transfer: one of the customer's, one the provider keeps, or a new one by its number. */
@Component({
  selector: 'app-modal-p2p',
  imports: [OptionListComponent, EditorLineComponent],
  template: `
    @let field = this.field();
    <app-editor-line
      keypad="digits"
      [label]="field.title()"
      [text]="text()"
      [disabled]="isDisabled()"
      [invalid]="badNumber()"
      [mask]="mask()"
      [maxLength]="field.maxLength()"
      (typed)="type($event)"
      (entered)="setFocus(true)"
      (left)="leave($event)"
    />
    <app-option-list [options]="cards()" [rowOf]="rowOf" (pick)="setValue($event)" (remove)="removeCard($event)" />
  `,
  styleUrl: './list-field.css',
})
export class ModalP2pComponent extends ModalFieldBase<P2pCard | ''> {
  readonly #p2p = inject(P2pService);
  readonly #alerts = inject(AlertsService);

  protected readonly text = signal('');
  /** The card in the line; `newCard` while a number is typed. */
  protected readonly selectedItem = signal<P2pCard | undefined>(undefined);
  protected readonly isNew = computed(() => this.selectedItem() === newCard);
  /** Left before the number was complete. */
  protected readonly badNumber = signal(false);
  protected readonly mask = computed(() => (this.isNew() ? { mask: cardMask(this.text()) } : undefined));
  /** Empty: all cards are offered. */
  readonly #search = signal('');
  protected readonly cards = computed(() => [newCard, ...this.#filterOptions()]);
  protected readonly rowOf = (card: P2pCard): OptionRow => ({
    caption: card.description ?? '',
    note: this.#noteOf(card),
    removable: card !== newCard && !card.id,
  });

  override writeValue(value: P2pCard | string | null): void {
    super.writeValue(value);
    const { description = '', bin }: P2pCard = typeof value === 'string' ? { description: value } : (value ?? {});
    // A card that was typed in or scanned goes on as a number that can be corrected.
    const typed = bin === '0' || !!isCard(description);
    this.selectedItem.set(typed ? newCard : description ? (value as P2pCard) : undefined);
    this.text.set(typed ? conformToMask(description, cardMask(description)) : description);
    this.#search.set('');
  }

  protected type(typed: string): void {
    // Pasted out of a message, a card comes in other groups, or among words.
    const text = onlyNumber(typed, (length) => length >= 16 && length <= 19) ?? typed;
    if (!this.isNew() && text.length !== 1 && !/^[\d ]+$/.test(text)) {
      this.text.set(text);
      this.selectedItem.set(undefined);
      this.#search.set(text);
      this.send('');
      return;
    }
    const before = this.text();
    const begins = !this.isNew();
    const number = conformToMask(text, cardMask(text));
    this.selectedItem.set(newCard);
    this.#search.set('');
    this.text.set(number || text);
    // An incomplete number makes the form invalid: otherwise the money would come from the card typed before.
    if (isCard(number)) this.#sendNumber(number);
    else if (begins || isCard(before)) this.#sendNumber('');
  }

  /** A row was tapped. */
  protected setValue(card: P2pCard): void {
    const text = card === newCard ? '' : (card.description ?? '');
    this.selectedItem.set(card);
    this.text.set(text);
    this.#search.set(text);
    if (card === newCard) this.#sendNumber('');
    else this.send(card);
    this.focus();
  }

  protected leave(event: FocusEvent): void {
    this.setFocus(false, event);
    this.badNumber.set(this.isNew() && !isCard(this.text()));
  }

  protected override focusIn(): void {
    this.badNumber.set(false);
    // The first digit of another card replaces the name of the one in the line.
    if (this.selectedItem() && !this.isNew()) this.inputRef?.select();
  }

  protected async removeCard(card: P2pCard): Promise<void> {
    await this.#alerts.showAlert({
      header: 'Подтверждение',
      message: 'Вы уверены что хотите удалить эту карту?',
      buttons: [
        { text: 'OK', handler: () => void this.#remove(card) },
        { text: 'Отмена', role: 'cancel' },
      ],
    });
  }

  async #remove(card: P2pCard): Promise<void> {
    try {
      await this.#p2p.removeToken(card);
    } catch {
      return; // The card is still there, as the list shows.
    }
    const options = this.field().options;
    options.update((cards) => cards?.filter((other) => (other as P2pCard).token !== card.token));
    if (this.isNew() || !this.text()) return;
    this.selectedItem.set(undefined);
    this.text.set('');
    this.#search.set('');
    this.send('');
  }

  #filterOptions(): readonly P2pCard[] {
    const cards = optionsOf(this.field()) as readonly P2pCard[];
    const search = this.#search();
    if (!search) return cards;
    const typed = cleaned(search, this.field());
    const member = (this.field().filterBy ?? 'value') as keyof P2pCard;
    return cards.filter((card) => card[member] && beginsWith(card[member], typed));
  }

  #noteOf(card: P2pCard): string | undefined {
    if (card === newCard) return 'Введите номер карты вручную';
    if (!card.id) return card.caption;
    return card.balance ? `Остаток: ${formatMoney(card.balance, card.currency)}` : undefined;
  }

  #sendNumber(description: string): void {
    this.send({ description, bin: '0' });
  }
}
