import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { TabBarButtons, type TabBarConfig } from '../tab-bar/tab-bar.types';
import { BasePage } from './base-page';
import { PageComponent } from './page.component';

/** A screen that is yet to come. */
@Component({
  selector: 'page-empty',
  imports: [PageComponent],
  template: `<app-page [title]="title" [backBtn]="!tabBar" [tabBar]="tabBar" />`,
})
export class EmptyPage extends BasePage {
  readonly #address = inject(ActivatedRoute)
    .snapshot.pathFromRoot.flatMap((route) => route.url)
    .map((segment) => segment.path)
    .join('/');
  readonly #mode = inject(NavigationService).state<{ mode?: string }>()?.mode;

  protected readonly title: string = inject(ActivatedRoute).snapshot.data['title'];
  protected readonly tabBar: TabBarConfig | null =
    this.#mode === 'main' || TabBarButtons.some(({ link }) => link === this.#address)
      ? { active: this.#address, tabBar: 'main' }
      : null;
}
