/*
 * Draws a button for each projected tab and keeps one index that decides which tab shows its
 * content. The index follows the owner's `currentIndex`, can be overwritten by a click, and is
 * passed by an effect into the `active` signal that each tab's own template reads. A click also
 * reports the choice and opens the tab's page if it has one.
 */
import { Component, computed, contentChildren, effect, inject, input, linkedSignal, output } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { CountBadgeComponent } from './count-badge.component';
import { TabComponent } from './tab.component';
import { TranslatePipe } from './translate';

/** A strip of tabs in the look of the app's, with badges and links, whose owner may say which one is shown. */
@Component({
  selector: 'app-tabs',
  imports: [CountBadgeComponent, TranslatePipe],
  template: `
    <div class="strip" role="tablist">
      @for (tab of tabs(); track tab) {
        <button
          type="button"
          role="tab"
          [class.now]="tab.active()"
          [attr.aria-selected]="tab.active()"
          [disabled]="disabled()"
          (click)="setIndex($index)"
        >
          {{ tab.label() | translate }}<app-count-badge [count]="tab.number()" />
        </button>
      }
    </div>
    <ng-content />
  `,
  styleUrls: ['../../app/shared/components/tabs/tabs.component.css', './tabs.component.css'],
})
export class TabsComponent {
  readonly #navigation = inject(NavigationService);

  readonly initialIndex = input(0);
  /** An index out of range changes nothing; null leaves no tab active. */
  readonly currentIndex = input<number | null>();
  readonly disabled = input(false);

  /** Only for the customer's own choice. */
  readonly selectTab = output<number>();

  protected readonly tabs = contentChildren(TabComponent);
  readonly #index = linkedSignal<number | null | undefined, number | null>({
    source: computed(() => {
      const index = this.currentIndex();
      // With three tabs, 5 becomes undefined, which stands for "no instruction"; null passes
      // through as a real choice.
      return index == null || this.tabs()[index] ? index : undefined;
    }),
    // The test is on `before`, not on its value, so a kept null isn't replaced by `initialIndex`.
    // Going from 1 to an invalid 7 stays on 1.
    computation: (index, before) => (index !== undefined ? index : before ? before.value : this.initialIndex()),
  });

  constructor() {
    effect(() => this.tabs().forEach((tab, index) => tab.active.set(index === this.#index())));
  }

  protected setIndex(index: number): void {
    // A click on the shown tab neither emits nor navigates again.
    if (index === this.#index()) return;
    this.#index.set(index);
    this.selectTab.emit(index);
    const link = this.tabs()[index]?.routerLink();
    if (link) void this.#navigation.forward(link);
  }
}
