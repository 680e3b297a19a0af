import { Injectable, inject } from '@angular/core';
import { ApiService } from '@app/core/api/api.service';
import { CustomerSession } from '@app/core/customer/customer-session';
import { readStamp } from '@app/core/utils/dates';
import { SharedAnswer } from '@app/core/utils/shared-answer';

export interface NewsItem {
  readonly id: string;
  /** Absent when the feed's date can't be read. */
  readonly date?: Date;
  readonly title: string;
  /** Formatted text. */
  readonly content: string;
}

/** The news that the bank publishes as a feed. Each sign-in asks for them anew. */
@Injectable({ providedIn: 'root' })
export class NewsService {
  readonly #api = inject(ApiService);
  readonly #news = new SharedAnswer(async () => this.parseNews(await this.loadNews()));

  constructor() {
    inject(CustomerSession).resumed$.subscribe(() => this.#news.drop());
  }

  loadNews(): Promise<string> {
    return this.#api.get('rest/public/atom?news_count=10', { responseType: 'text' });
  }

  async getAllNews(reload = false): Promise<NewsItem[]> {
    return [...(await this.#news.get(reload))];
  }

  async getRecentNews(): Promise<NewsItem | undefined> {
    return (await this.getAllNews())[0];
  }

  /** Newest first. An entry that says nothing is left out. */
  parseNews(text: string): NewsItem[] {
    const now = new Date();
    const items = entriesOf(text).map((entry) => ({
      id: textOf(entry, 'id') ?? '',
      date: readStamp(textOf(entry, 'published') ?? now),
      title: textOf(entry, 'title') ?? '',
      content: this.clearContent(textOf(entry, 'content') ?? ''),
    }));
    const age = ({ date }: NewsItem): number => date?.getTime() ?? -Infinity;
    return items.filter(({ title, content }) => title && content).sort((one, other) => age(other) - age(one) || 0);
  }

  /** Without the empty paragraphs that editors leave between the others. */
  clearContent(html: string): string {
    return html.replace(/<(p|div)>(&nbsp;|\u00a0)<\/\1>/g, '');
  }
}

/** One broken entry makes the whole XML unreadable: then each entry is parsed by itself. */
function entriesOf(text: string): Element[] {
  const feed = readXml(text);
  if (feed) {
    if (feed.localName !== 'feed') throw new Error('The answer is no feed');
    return Array.from(feed.children).filter(({ localName }) => localName === 'entry');
  }
  const entries = text.match(/<entry[\s>][^]*?<\/entry>/g);
  if (!entries) throw new Error('The answer is no feed');
  return entries.map(readXml).filter((entry) => entry !== undefined);
}

function readXml(text: string): Element | undefined {
  const document = new DOMParser().parseFromString(text, 'text/xml');
  return document.querySelector('parsererror') ? undefined : document.documentElement;
}

const textOf = (entry: Element, name: string): string | undefined =>
  Array.from(entry.children)
    .find(({ localName }) => localName === name)
    ?.textContent.trim();
