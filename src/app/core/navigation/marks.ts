/** What core and the shell find on the screen: the components that draw it write it as `data-mark`. */
type Mark =
  /** The header's arrow. */
  | 'arrow'
  /** A page whose arrow gives the bank an answer: a request is refused, a binding declined. */
  | 'arrow-answers'
  /** Shows a spinner while what it was tapped for is under way. */
  | 'button'
  /** Holds the buttons of a form. */
  | 'form-buttons'
  /** A finger can pull it at the left edge of the screen: such a swipe doesn't lead back. */
  | 'edge-pulls'
  /** Grey shapes: the page says by itself that it is loading. */
  | 'loading'
  /** Keys that answer each touch, however quickly one follows the other. */
  | 'keys'
  /** Buttons that lead from step to step: who has tapped one may tap again at once. */
  | 'quick-taps'
  /** Toasts stand above it, as they do above each `footer` and the app's buttons. */
  | 'toast-above'
  /** Those of the PIN page stand below it. */
  | 'toast-below';

/** As a selector. */
export const marked = (mark: Mark): string => `[data-mark='${mark}']`;
