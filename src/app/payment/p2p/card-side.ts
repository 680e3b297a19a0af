import { computed, inject, resource } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { distinctUntilChanged, map } from 'rxjs';
import { ApiService } from '@app/core/api/api.service';
import { controlSignals } from '@app/core/forms/control-signals';
import { masks } from '@app/core/utils/masks';
import { isCard, removeAllButNumbers } from '@app/core/utils/text';
import { type PaymentFormField, paymentFormField } from '@app/documents/payment-form.types';
import { P2pService } from '@app/documents/p2p.service';
import type { P2pCard } from '@app/documents/p2p.types';

/** A card as the transfer names it: one that the bank or the provider knows, or a number still to be registered. */
export type ChosenCard =
  { readonly id: string } | { readonly token: string } | { readonly number: string; readonly term?: string };

/** "MM/YY" */
const termLength = 5;

const nameOf = ({ id, token, description }: P2pCard): string | undefined => id ?? token ?? description;

export const isSameCard = (one: P2pCard, other: P2pCard | undefined): boolean =>
  !!other && (other.id ? one.id === other.id : !!other.token && one.token === other.token);

/** One of the two cards of a transfer: what the customer fills in, and how the card looks. */
export class CardSide {
  readonly #p2p = inject(P2pService);
  readonly #api = inject(ApiService);
  readonly #isDebit: boolean;

  readonly form = new FormGroup({
    card: new FormControl<P2pCard | '' | null>(null),
    term: new FormControl<string | null>(null),
    cvc: new FormControl<string | null>(null),
  });
  readonly #value = controlSignals(this.form).value;
  readonly cardField: PaymentFormField;
  readonly #termField: PaymentFormField;
  readonly fields: readonly PaymentFormField[];

  constructor(side: 'client' | 'corr') {
    this.#isDebit = side === 'client';
    this.cardField = paymentFormField({
      controlName: 'card',
      type: 'p2p',
      title: this.#isDebit ? 'Карта списания' : 'Карта зачисления',
      cardScan: 'primary',
    });
    this.#termField = paymentFormField({
      controlName: 'term',
      type: 'input',
      title: 'Срок',
      numberKeyboard: true,
      textMask: masks.cardTerm,
      isHidden: true,
      tip: this.#isDebit
        ? undefined
        : 'Чтобы использовать эту карту в будущем как карту списания - укажите срок действия карты',
    });
    const cvcField = paymentFormField({
      controlName: 'cvc',
      type: 'password',
      title: 'CVC2/CVV2',
      maxLength: 3,
      numberKeyboard: true,
    });
    this.fields = [this.cardField, this.#termField, ...(this.#isDebit ? [cvcField] : [])];
    if (this.#isDebit) this.form.controls.cvc.addValidators([Validators.required, Validators.minLength(3)]);

    const { card } = this.form.controls;
    card.valueChanges.pipe(takeUntilDestroyed()).subscribe((value) => {
      this.#termField.isHidden.set(!value || value.bin !== '0');
    });
    // What was typed for one card must not be kept for the next.
    card.valueChanges
      .pipe(
        map((value) => value && nameOf(value)),
        distinctUntilChanged(),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.form.patchValue({ term: null, cvc: null }));
  }

  readonly card = computed(() => this.#value().card || undefined);
  readonly cvc = computed(() => this.#value().cvc ?? '');
  readonly #isNew = computed(() => this.card()?.bin === '0');
  readonly #number = computed(() => (this.#isNew() ? removeAllButNumbers(this.card()?.description) : ''));
  readonly #term = computed(() => this.#value().term ?? '');

  /** Undefined while the card is incomplete. Money can only be taken from a card whose expiry date is known. */
  readonly chosen = computed((): ChosenCard | undefined => {
    const { id, token } = this.card() ?? {};
    const [number, term] = [this.#number(), this.#term()];
    if (!this.#isNew()) return id ? { id } : token ? { token } : undefined;
    const hasTerm = term.length === termLength || (!term && !this.#isDebit);
    return isCard(number) && hasTerm ? { number, ...(term && { term }) } : undefined;
  });
  readonly saveReady = computed(() => this.#isNew() && !!this.chosen());

  readonly #bin = computed(() => (this.#isNew() ? this.#number().slice(0, 6) : this.card()?.bin) || '0');
  readonly #style = resource({
    params: () => this.#bin(),
    loader: ({ params }) => this.#p2p.getStyleData(params).catch(() => undefined),
  });
  readonly styleData = computed(() => {
    const style = this.#style.value();
    const address = (path: string | undefined) => path && `${this.#api.API_URL}${path}`;
    return (
      style && {
        color: style.color,
        imageUrl: address(style.imageData),
        systemImageUrl: address(style.intPaySystem?.imageData),
      }
    );
  });

  select(card: P2pCard | undefined, term: string | null = null): void {
    this.form.controls.card.setValue(card ?? null);
    this.form.patchValue({ term, cvc: null });
  }

  get term(): string | null {
    return this.form.controls.term.value;
  }
}
