import { Component, inject, input, output } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { HeaderComponent } from '../header/header.component';
import type { TabBarConfig } from '../tab-bar/tab-bar.types';
import { defaultOn, presence } from './inputs';

/** The frame every screen sits in: header, search bar, content, tab bar. */
@Component({
  selector: 'app-page',
  imports: [HeaderComponent, IonContent],
  templateUrl: './page.component.html',
  styleUrl: './page.component.css',
  host: { '[attr.title]': 'null' },
})
export class PageComponent {
  readonly #navigation = inject(NavigationService);

  readonly title = input<string>();
  readonly subtitle = input<string>();
  readonly backBtn = input(false, { transform: defaultOn });
  /** In place of the step back. */
  readonly customBackBtnFunction = input<() => unknown>();
  readonly defaultPadding = input(false, { transform: defaultOn });
  readonly refresher = input(false, { transform: defaultOn });
  readonly noScroll = input(false, { transform: presence });
  readonly noZindex = input(false, { transform: presence });
  readonly fixed = input(false, { transform: Boolean });
  readonly overflowScrolling = input(false, { transform: Boolean });
  readonly showLessBg = input<unknown>();
  readonly showMediumBg = input(false, { transform: presence });
  readonly showBg = input(false, { transform: presence });
  readonly showMoreBg = input(false, { transform: presence });
  readonly customBackground = input<number>();
  readonly customBgZIndex = input(-1);
  readonly customBackGroundDiv = input(false, { transform: Boolean });
  readonly headerBg = input(false, { transform: presence });
  readonly withoutHeader = input(false, { transform: presence });
  readonly pageSearch = input(false, { transform: presence });
  readonly filterBtn = input(false, { transform: presence });
  readonly selectAllBtn = input(false, { transform: presence });
  readonly iconBtns = input<readonly string[]>();
  readonly loadingIcon = input<string>();
  readonly favouritesBtn = input(false, { transform: presence });
  readonly tabBar = input<TabBarConfig | null>();
  readonly timeoutKeyboard = input(false, { transform: Boolean });

  readonly searchValue = output<string>();
  readonly searchConfirm = output<string>();
  readonly searchFocused = output<Event>();
  readonly filterClicked = output<void>();
  readonly selectBtnTapped = output<void>();
  readonly iconClicked = output<string>();
  /** The page ends the spinning with `event.target.complete()`, also after a failure. */
  readonly refresh = output<CustomEvent>();

  /** While a modal window is open. */
  get isModalOpen(): boolean {
    return false;
  }

  goBack(): void {
    const custom = this.customBackBtnFunction();
    if (custom) custom();
    else void this.#navigation.back('customer');
  }
}
