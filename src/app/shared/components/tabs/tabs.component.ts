import { Component, computed, contentChildren, effect, input, output, untracked } from '@angular/core';
import { IonRippleEffect } from '@ionic/angular/ion-ripple-effect';
import { presence } from '../page/inputs';
import { SectionTabComponent } from './tab.component';

/** A strip of tabs over the `app-tab` panels placed inside. */
@Component({
  selector: 'app-tabs',
  imports: [IonRippleEffect],
  template: `
    <div class="strip" role="tablist">
      @for (panel of shown(); track panel) {
        <button
          type="button"
          role="tab"
          class="ion-activatable"
          [class.now]="panel.active()"
          [attr.aria-selected]="panel.active()"
          #tab
          (click)="setIndex(panel); tab.scrollIntoView?.({ block: 'nearest', inline: 'nearest' })"
        >
          {{ panel.label() }}
          <ion-ripple-effect />
        </button>
      }
    </div>
    <div class="panels"><ng-content /></div>
  `,
  styleUrl: './tabs.component.css',
  host: { '[class.fixed]': 'fixedLayout()' },
})
export class SectionTabsComponent {
  /** Counts hidden panels too. */
  readonly initialIndex = input(0);
  /** The strip stays, the panel below it scrolls by itself. */
  readonly fixedLayout = input(false, { transform: presence });

  /** The panel that a tap has just made active. */
  readonly indexChanged = output<SectionTabComponent>();

  protected readonly panels = contentChildren(SectionTabComponent);
  protected readonly shown = computed(() => this.panels().filter((panel) => !panel.hidden()));

  constructor() {
    effect(() => {
      const panels = this.panels();
      if (!panels.some((panel) => untracked(panel.active))) panels.at(this.initialIndex())?.active.set(true);
    });
  }

  setIndex(panel: SectionTabComponent): void {
    if (panel.active()) return;
    for (const other of this.panels()) other.active.set(other === panel);
    this.indexChanged.emit(panel);
  }
}
