/**
 * An answer that lasts: asked for once, however many want it, and kept until it is dropped. After a failure it is asked
 * for anew, and what was kept before stays.
 */
export class SharedAnswer<T> {
  readonly #load: () => Promise<T>;
  #kept?: { readonly answer: T };
  #running?: Promise<T>;

  constructor(load: () => Promise<T>) {
    this.#load = load;
  }

  get(force = false): Promise<T> {
    if (this.#kept && !force) return Promise.resolve(this.#kept.answer);
    return (this.#running ??= this.#ask());
  }

  drop(): void {
    this.#kept = this.#running = undefined;
  }

  #ask(): Promise<T> {
    const asked: Promise<T> = this.#load().then(
      (answer) => {
        if (this.#running === asked) [this.#kept, this.#running] = [{ answer }, undefined];
        return answer;
      },
      (error: unknown) => {
        if (this.#running === asked) this.#running = undefined;
        throw error;
      },
    );
    return asked;
  }
}
