import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { catchError, EMPTY, filter, from, switchMap } from 'rxjs';
import type { PaymentFormField, PaymentFormOption } from '@app/documents/payment-form.types';
import { FilledIn } from '../filled-in';
import { RurService } from '../rur.service';
import { nameParts, type RurControl, type RurForm } from './rur-form';

interface Organisation {
  readonly corrFullname?: string;
  readonly corrKpp?: string;
}

/** The directory's names for surname, first name and patronymic. */
const fioParts = {
  corrFirstname: ['SURNAME', 'surname'],
  corrSecondname: ['NAME', 'name'],
  corrLastname: ['PATRONYMIC', 'patronymic'],
} as const;

/** Names and organisations that the bank's directory suggests while the customer types. */
export class Suggestions {
  readonly #rurService = inject(RurService);
  readonly #form: RurForm;
  readonly #ofInn = new FilledIn();
  /**
   * Suggested organisations by INN. Branches share their organisation's INN: the first counts until another is tapped.
   */
  readonly #innSuggestions = new Map<string, Organisation>();

  /** Off: the bank has no directory. */
  isDaData = false;

  constructor(form: RurForm, field: (name: RurControl) => PaymentFormField | undefined) {
    this.#form = form;
    const suggest = (name: RurControl, ask: (text: string) => Promise<PaymentFormOption[] | undefined>): void => {
      form.controls[name].valueChanges
        .pipe(
          filter(() => this.isDaData && field(name)?.type === 'autocomplete'),
          switchMap((text) => from(text ? ask(String(text)) : Promise.resolve([])).pipe(catchError(() => EMPTY))),
          takeUntilDestroyed(),
        )
        .subscribe((options) => {
          if (options) field(name)?.options.set(options);
        });
    };
    for (const name of nameParts) suggest(name, (text) => this.getNameSuggestions(name, text));
    suggest('corrInn', (text) => this.getInnSuggestions(text));
  }

  async getNameSuggestions(name: (typeof nameParts)[number], query: string): Promise<PaymentFormOption[]> {
    const [part, member] = fioParts[name];
    const found = await this.#rurService.getSuggestions('fio', { parts: [part], query, count: 5 });
    return found.flatMap(({ data }) => {
      const value = data?.[member];
      return typeof value === 'string' ? { value } : [];
    });
  }

  /** For the INN of an organisation that was already suggested nothing is asked: its name and KPP are filled in. */
  async getInnSuggestions(query: string): Promise<PaymentFormOption[] | undefined> {
    const known = this.#innSuggestions.get(query);
    this.setInnSuggestion(known ?? {});
    if (known) return undefined;
    const found = await this.#rurService.getSuggestions('party', { query, status: 'ACTIVE', count: 10, type: 'LEGAL' });
    return found.map(({ data: { inn = '', kpp, name } = {} }) => {
      const corrFullname = typeof name === 'object' ? name.short_with_opf : name;
      const organisation = { corrFullname, corrKpp: kpp };
      if (!this.#innSuggestions.has(inn)) this.#innSuggestions.set(inn, organisation);
      const onPick = (): void => {
        this.#innSuggestions.set(inn, organisation);
        this.setInnSuggestion(organisation);
      };
      return { id: `${inn}/${kpp}`, value: inn, caption: corrFullname, onPick };
    });
  }

  setInnSuggestion({ corrFullname, corrKpp }: Organisation): void {
    this.#ofInn.takeOut();
    this.#ofInn.put(this.#form.controls.corrFullname, corrFullname);
    this.#ofInn.put(this.#form.controls.corrKpp, corrKpp);
  }
}
