import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { CustomerSession } from '@app/core/customer/customer-session';
import { NewsService } from './news.service';

const get = vi.fn();
let service: NewsService;

beforeEach(() => {
  get.mockReset();
  TestBed.configureTestingModule({ providers: [{ provide: ApiService, useValue: { get } }] });
  service = TestBed.inject(NewsService);
});

const feed = (...entries: string[]): string =>
  `<?xml version="1.0"?><feed xmlns="http://www.w3.org/2005/Atom"><title>Новости</title>${entries.join('')}</feed>`;
const entry = (title: string, published = '', content = '&lt;p&gt;Текст&lt;/p&gt;'): string =>
  `<entry><id>7</id>${title && `<title>${title}</title>`}${published && `<published>${published}</published>`}
    <content type="html">${content}</content></entry>`;

it('lists the newest first and those without a readable date last, and leaves out empty ones', () => {
  const day = '2026-03-05T00:00:00+03:00';
  const news = service.parseNews(
    feed(
      entry('Вчерашнее', '2026-03-04T10:00:00+03:00'),
      entry('Без даты', 'скоро'),
      entry('0', day),
      entry('Вторая за день', day),
      entry('', day),
      entry('Пустая', day, '&lt;p&gt;&amp;nbsp;&lt;/p&gt;'),
      entry('Только что'),
    ),
  );
  expect(news.map(({ title }) => title)).toEqual(['Только что', '0', 'Вторая за день', 'Вчерашнее', 'Без даты']);
  expect(news[1]).toEqual({ id: '7', date: new Date(day), title: '0', content: '<p>Текст</p>' });
  expect(news.at(-1)!.date).toBeUndefined();
  expect(service.parseNews(feed())).toEqual([]);
});

it('leaves out the one entry that breaks the feed', () => {
  const news = service.parseNews(feed(entry('Первая'), entry('Вклады & карты'), entry('Третья')));
  expect(news.map(({ title }) => title)).toEqual(['Первая', 'Третья']);
});

it("fails with a gateway's page, keeps what it had until a sign-in, and asks once for all who wait", async () => {
  get.mockResolvedValueOnce(feed(entry('Новость')));
  const [all, recent] = await Promise.all([service.getAllNews(), service.getRecentNews()]);
  expect([all.length, recent?.title, get.mock.calls.length]).toEqual([1, 'Новость', 1]);

  get.mockResolvedValueOnce('<html><body>502 Bad Gateway</body></html>');
  await expect(service.getAllNews(true)).rejects.toThrow();
  expect(await service.getAllNews()).toEqual(all);

  TestBed.inject(CustomerSession).resumed$.next();
  get.mockResolvedValueOnce(feed());
  expect(await service.getAllNews()).toEqual([]);
});
