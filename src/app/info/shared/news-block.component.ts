import { Component, inject, signal } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ShortContentBlockComponent } from '@app/shared/components/short-content-block/short-content-block.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { ShortDatePipe } from '@app/shared/pipes/short-date.pipe';
import { type NewsItem, NewsService } from '../news.service';

/** The latest news item. */
@Component({
  selector: 'app-news-block',
  imports: [LoadAgainComponent, LoaderComponent, ShortContentBlockComponent, ShortDatePipe],
  template: `
    <app-short-content-block title="Новости" (clickHeader)="openNews()">
      @if (news(); as item) {
        <button type="button" (click)="openNews()">
          <time>{{ item.date | shortDate }}</time>
          {{ item.title }}
        </button>
      } @else if (failed()) {
        <app-load-again (again)="load()" />
      } @else if (loading()) {
        <div class="wait"><app-loader /></div>
      }
    </app-short-content-block>
  `,
  styleUrl: './glance.css',
})
export class NewsBlockComponent {
  readonly #navigation = inject(NavigationService);
  readonly #service = inject(NewsService);

  protected readonly news = signal<NewsItem | undefined>(undefined);
  protected readonly loading = signal(false);
  protected readonly failed = signal(false);

  constructor() {
    void this.load();
  }

  protected async load(): Promise<void> {
    this.loading.set(true);
    this.failed.set(false);
    try {
      this.news.set(await this.#service.getRecentNews());
    } catch {
      this.failed.set(true);
    }
    this.loading.set(false);
  }

  protected openNews(): void {
    if (this.news()) void this.#navigation.forward('other/news-list');
  }
}
