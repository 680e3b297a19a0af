import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { NewsItem } from '../news.service';
import { NewsViewComponent } from './news-view.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'other/news-view': { readonly news: NewsItem };
  }
}

@Component({
  selector: 'page-news-view',
  imports: [NewsViewComponent, PageComponent],
  template: ` <app-page title="Новости" backBtn defaultPadding><app-news-view [news]="news" /></app-page> `,
})
export class NewsViewPage {
  protected readonly news = inject(NavigationService).state<'other/news-view'>()?.news;
}
