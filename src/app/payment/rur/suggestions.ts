import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { catchError, EMPTY, filter, from, switchMap } from 'rxjs';
import type { PaymentFormField, PaymentFormOption } from '@app/documents/payment-form.types';
import { FilledIn } from '../filled-in';
import { RurService } from '../rur.service';
import { nameParts, type RurControl, type RurForm, type RurValue } from './rur-form';

type Organisation = Partial<Record<'corrFullname' | 'corrKpp', RurValue>>;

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
  /** The INN of the template, while the form still names its organisation. */
  #keptInn = '';

  /** Off: the bank has no directory. */
  isDaData = false;

  constructor(form: RurForm, field: (name: RurControl) => PaymentFormField | undefined) {
    this.#form = form;
    const suggest = (name: RurControl, ask: (text: string) => Promise<PaymentFormOption[] | undefined>): void => {
      form.controls[name].valueChanges
        .pipe(
          filter(() => this.isDaData && field(name)?.type === 'autocomplete'),
          switchMap((text) => from(ask(String(text ?? ''))).pipe(catchError(() => EMPTY))),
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
    if (!query) return [];
    const [part, member] = fioParts[name];
    const found = await this.#rurService.getSuggestions('fio', { parts: [part], query, count: 5 });
    return found.flatMap(({ data }) => {
      const value = data?.[member];
      return typeof value === 'string' ? { value } : [];
    });
  }

  /** The form begins, with the organisation of a template or with none. */
  begin(): void {
    const organisation = this.#form.getRawValue();
    const { corrInn, corrFullname } = organisation;
    this.#keptInn = corrInn && corrFullname ? String(corrInn) : '';
    this.setInnSuggestion(this.#keptInn ? organisation : {});
  }

  /** For the INN of an organisation that was already suggested nothing is asked: its name and KPP are filled in. */
  async getInnSuggestions(query: string): Promise<PaymentFormOption[] | undefined> {
    if (this.#takeKnown(query)) return undefined;
    if (!query) return [];
    const asked = this.#form.getRawValue();
    const found = await this.#rurService.getSuggestions('party', { query, status: 'ACTIVE', count: 10, type: 'LEGAL' });
    const options = found.map(({ data: { inn = '', kpp, name } = {} }) => {
      const corrFullname = typeof name === 'object' ? name.short_with_opf : name;
      const organisation = { corrFullname, corrKpp: kpp };
      if (!this.#innSuggestions.has(inn)) this.#innSuggestions.set(inn, organisation);
      const onPick = (): void => {
        this.#innSuggestions.set(inn, organisation);
        this.setInnSuggestion(organisation);
      };
      return { id: `${inn}/${kpp}`, value: inn, caption: corrFullname, onPick };
    });
    // A pasted INN is whole at once: the organisation of the template must not stay beside it.
    const now = this.#form.getRawValue();
    if (this.#keptInn && now.corrInn === query) {
      this.#takeKnown(query);
      // What he has typed since he gave the INN is the new organisation's.
      for (const name of ['corrFullname', 'corrKpp'] as const)
        if (now[name] && now[name] !== asked[name]) this.#form.controls[name].setValue(now[name]);
    }
    return options;
  }

  /** Fills in the organisation with this INN, if it is known. */
  #takeKnown(inn: string): boolean {
    const known = inn ? this.#innSuggestions.get(inn) : undefined;
    // The directory may be slow, and the order would go out without a name: that of a template stays until another one is
    // known. Who corrects a slip keeps all that stands there.
    const isKept = !!this.#keptInn && !!inn && (!known || inn === this.#keptInn);
    if (!isKept) {
      this.#keptInn = '';
      this.setInnSuggestion(known ?? {});
    }
    return !!known;
  }

  setInnSuggestion({ corrFullname, corrKpp }: Organisation): void {
    this.#ofInn.takeOut();
    this.#ofInn.put(this.#form.controls.corrFullname, corrFullname);
    this.#ofInn.put(this.#form.controls.corrKpp, corrKpp);
  }
}
