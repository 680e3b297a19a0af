import { DOCUMENT, inject, Injectable } from '@angular/core';
import address from '../../../../generated/icons.svg' with { loader: 'file' }; // `npm run icons` makes it

/** Fetches the icons once and puts them into the page, where every icon refers to its symbol by id. */
@Injectable({ providedIn: 'root' })
export class IconSpriteService {
  readonly #document = inject(DOCUMENT);
  #placed: Promise<void> | undefined;

  place(): Promise<void> {
    return (this.#placed ??= this.#load().catch(() => {
      this.#placed = undefined;
    }));
  }

  async #load(): Promise<void> {
    const answer = await fetch(address);
    if (!answer.ok) throw new Error(`No icons: ${answer.status}`);
    const holder = this.#document.createElement('div');
    holder.innerHTML = await answer.text();
    holder.setAttribute('aria-hidden', 'true');
    // not `display: none`: the filters and gradients of the symbols would stop working
    holder.style.cssText = 'position: absolute; width: 0; height: 0; overflow: hidden';
    // in front of everything, so that no element of a screen with the same id is found first
    this.#document.body.prepend(holder);
  }
}
