import { Component, input, ViewEncapsulation } from '@angular/core';
import { SafeHtmlDirective } from '@app/shared/pipes/safe-html.directive';
import { ShortDatePipe } from '@app/shared/pipes/short-date.pipe';
import type { NewsItem } from '../news.service';

/** One of the news, whole. */
@Component({
  selector: 'app-news-view',
  imports: [SafeHtmlDirective, ShortDatePipe],
  template: `
    @if (news(); as item) {
      <h2>{{ item.title }}</h2>
      <time>{{ item.date | shortDate }}</time>
      <div [appSafeHtml]="item.content"></div>
    }
  `,
  // The styles have to reach the elements of the bank's text.
  encapsulation: ViewEncapsulation.None,
  styles: `
    app-news-view {
      display: block;
      font: var(--app-type-body);
      overflow-wrap: anywhere;

      > h2 {
        margin: 20px 0 4px;
        font: var(--app-type-headline);
      }
      > time {
        display: block;
        margin-bottom: 16px;
        color: var(--app-ink-2);
        font: var(--app-type-note);
      }
      a {
        color: var(--app-green-text);
      }
      hr {
        display: none;
      }
      img {
        max-width: 100%;
      }
      table {
        border-collapse: collapse;
      }
      :is(td, th) {
        padding: 6px 8px;
        border: 1px solid var(--app-line);
        text-align: start;
      }
    }
  `,
})
export class NewsViewComponent {
  readonly news = input<NewsItem>();
}
