import { Component, inject } from '@angular/core';
import { ScreenLoading } from '@app/core/loader/screen-loading';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import type { RefreshEvent } from '@app/shared/components/page/page.types';
import { ShortDatePipe } from '@app/shared/pipes/short-date.pipe';
import { type NewsItem, NewsService } from '../news.service';

/** All news, newest first. */
@Component({
  selector: 'app-news-list',
  imports: [LoadAgainComponent, LoaderComponent, ShortDatePipe],
  template: `
    @for (item of loading.data(); track item) {
      <button type="button" (click)="openNews(item)">
        <time>{{ item.date | shortDate }}</time>
        {{ item.title }}
      </button>
    } @empty {
      @if (loading.failed()) {
        <app-load-again (again)="loading.load()" />
      } @else if (!loading.data()) {
        <app-loader [relative]="true" />
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: 16px;
      padding-top: 16px;
    }
    button {
      padding: 14px 16px 16px;
      border-radius: var(--app-radius-m);
      background: var(--app-paper);
      box-shadow: var(--app-shadow-card);
      color: var(--app-ink);
      font: var(--app-type-body);
      text-align: start;
      overflow-wrap: anywhere;
    }
    /* not lower than on other pages */
    app-load-again {
      margin-top: -16px;
    }
    time {
      display: block;
      margin-bottom: 2px;
      color: var(--app-ink-2);
      font: var(--app-type-note);
    }
  `,
})
export class NewsListComponent {
  readonly #navigation = inject(NavigationService);
  readonly #service = inject(NewsService);

  protected readonly loading: ScreenLoading<readonly NewsItem[]> = new ScreenLoading(
    () => this.#service.getAllNews(!!this.loading.data()),
    // Old news must not pass for new ones.
    { loader: false, alert: () => !!this.loading.data()?.length },
  );

  async refresh(event: RefreshEvent): Promise<void> {
    await this.loading.load();
    await event.target.complete();
  }

  protected openNews(news: NewsItem): void {
    void this.#navigation.forward('other/news-view', { news });
  }
}
