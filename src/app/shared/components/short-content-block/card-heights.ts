import { inject, Injectable, signal } from '@angular/core';
import { SettingsService } from '@app/core/storage/settings.service';

/** How high each card of "Ещё" was when this phone showed it last: the room it gets while it loads. */
@Injectable({ providedIn: 'root' })
export class CardHeights {
  readonly #phoneSettings = inject(SettingsService);
  readonly #heights = signal<Readonly<Record<string, number>>>({});

  readonly #read = this.#phoneSettings
    .getSetting('cardHeights')
    .then((kept) => this.#heights.update((measured) => ({ ...kept, ...measured })));

  /** Without a value where the phone hasn't shown the card yet; 0 for one that the bank doesn't offer. */
  of(card: string): number | undefined {
    return this.#heights()[card];
  }

  keep(card: string, height: number): void {
    if (this.#heights()[card] === height) return;
    this.#heights.update((heights) => ({ ...heights, [card]: height }));
    void this.#read.then(() => this.#phoneSettings.setSetting('cardHeights', this.#heights()));
  }
}
