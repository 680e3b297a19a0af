import { Component, inject, resource } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ShortContentBlockComponent } from '@app/shared/components/short-content-block/short-content-block.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { ShortDatePipe } from '@app/shared/pipes/short-date.pipe';
import { NewsService } from '../news.service';

/** The latest news item. */
@Component({
  selector: 'app-news-block',
  imports: [LoadAgainComponent, LoaderComponent, ShortContentBlockComponent, ShortDatePipe],
  template: `
    <app-short-content-block title="Новости" [late]="news.status() !== 'resolved'" (clickHeader)="openNews()">
      @if (news.isLoading()) {
        <app-loader />
      } @else if (news.error()) {
        <app-load-again small (again)="news.reload()" />
      } @else if (news.value(); as item) {
        <button type="button" (click)="openNews()">
          <time>{{ item.date | shortDate }}</time>
          {{ item.title }}
        </button>
      }
    </app-short-content-block>
  `,
  styleUrl: './glance.css',
})
export class NewsBlockComponent {
  readonly #navigation = inject(NavigationService);
  readonly #service = inject(NewsService);

  protected readonly news = resource({ loader: () => this.#service.getRecentNews() });

  protected openNews(): void {
    if (this.news.hasValue()) void this.#navigation.forward('other/news-list');
  }
}
