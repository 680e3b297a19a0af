import { Component, viewChild } from '@angular/core';
import { PageComponent } from '@app/shared/components/page/page.component';
import { NewsListComponent } from './news-list.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'other/news-list': undefined;
  }
}

@Component({
  selector: 'page-news-list',
  imports: [NewsListComponent, PageComponent],
  template: `
    <app-page title="Новости" backBtn defaultPadding refresher (refresh)="newsList().refresh($event)">
      <app-news-list />
    </app-page>
  `,
})
export class NewsListPage {
  protected readonly newsList = viewChild.required(NewsListComponent);
}
