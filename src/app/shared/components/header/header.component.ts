import { Component, input, output } from '@angular/core';

/** The title bar. Only the page frame places it. */
@Component({ selector: 'app-header', templateUrl: './header.component.html', styleUrl: './header.component.css' })
export class HeaderComponent {
  readonly title = input<string>();
  readonly subtitle = input<string>();
  readonly backBtn = input(false);
  readonly filterBtn = input(false);
  readonly selectBtn = input(false);
  readonly iconBtns = input<readonly string[]>();
  readonly loadingIcon = input<string>();
  readonly favouritesBtn = input(false);

  readonly backBtnTapped = output<void>();
  readonly filterBtnTapped = output<void>();
  readonly selectBtnTapped = output<void>();
  readonly iconBtnTapped = output<string>();
  readonly twoLinesSubtitleEvent = output<boolean>();
}
