import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** The small spinner of a part that loads by itself. */
@Component({
  selector: 'app-loader',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `…`,
})
export class LoaderComponent {
  /** Any value: white blades, for coloured surfaces. */
  readonly darkmode = input<unknown>();
  /** In the flow, a little below its place, instead of centred over the whole container. */
  readonly relative = input(false);
}
