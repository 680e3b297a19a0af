export interface SliderItem {
  readonly id?: unknown;
}

export interface SliderChange<T extends SliderItem = SliderItem> {
  readonly item: T;
  /** Position in the given list. */
  readonly index: number;
  readonly length: number;
}
