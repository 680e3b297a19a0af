import { Component, contentChildren, input, output } from '@angular/core';
import { presence } from '../page/inputs';
import { SectionTabComponent } from './tab.component';

/** A strip of tabs over the `app-tab` panels placed inside. */
@Component({ selector: 'app-tabs', template: `<ng-content />` })
export class SectionTabsComponent {
  /** Counts hidden panels too. */
  readonly initialIndex = input(0);
  /** The strip stays, the panel below it scrolls by itself. */
  readonly fixedLayout = input(false, { transform: presence });

  /** The panel that a tap has just made active. */
  readonly indexChanged = output<SectionTabComponent>();

  protected readonly panels = contentChildren(SectionTabComponent);
}
