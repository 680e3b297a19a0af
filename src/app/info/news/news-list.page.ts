import { Component, viewChild } from '@angular/core';
import { PageComponent } from '@app/shared/components/page/page.component';
import { NewsListComponent } from './news-list.component';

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
