import { Component, inject, signal } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { AlertsService } from '@app/core/alerts/alerts.service';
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
    @for (item of news(); track item) {
      <button type="button" (click)="openNews(item)">
        <time>{{ item.date | shortDate }}</time>
        {{ item.title }}
      </button>
    } @empty {
      @if (failed()) {
        <app-load-again (again)="loadNews()" />
      } @else if (!news()) {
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
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #navigation = inject(NavigationService);
  readonly #service = inject(NewsService);

  protected readonly news = signal<readonly NewsItem[] | undefined>(undefined);
  protected readonly failed = signal(false);

  constructor() {
    void this.loadNews();
  }

  async refresh(event: RefreshEvent): Promise<void> {
    await this.loadNews(true);
    await event.target.complete();
  }

  protected async loadNews(reload = false): Promise<void> {
    this.failed.set(false);
    try {
      this.news.set(await this.#here(this.#service.getAllNews(reload)));
    } catch (error) {
      if (this.news()?.length) await this.#alerts.showFailure(error);
      else this.failed.set(true);
    }
  }

  protected openNews(news: NewsItem): void {
    void this.#navigation.forward('other/news-view', { news });
  }
}
