import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { file, type Area } from '../core/area.ts';
import { day } from '../core/days.ts';
import { escaped, pageOf, pageWith } from '../core/site.ts';
import { bank as own } from '../data/bank.ts';
import { atms } from '../data/offices.ts';

const mapScript = readFileSync(join(import.meta.dirname, '../widget/map.js'), 'utf8');

interface News {
  title?: string;
  published: string;
  /** Formatted text. */
  content: string;
}

const news = (): News[] => [
  {
    title: 'Отделение на Лесной улице открыто после ремонта',
    published: `${day(-20)}T09:00:00+03:00`,
    content: '<p>Приходите: у нас светлее, а очереди короче.</p><p>&nbsp;</p>',
  },
  {
    title: 'Ставки по вкладам выросли',
    published: `${day(-2)}T12:00:00+03:00`,
    content: `<p>С сегодняшнего дня вклады приносят больше.</p>
      <table><tr><th>Срок</th><th>Ставка</th></tr><tr><td>3 месяца</td><td>14 %</td></tr><tr><td>1 год</td><td>15 %</td></tr></table>
      <p>Подробности <a href="${pageOf('Ставки по вкладам')}"><b>на сайте банка</b></a>.</p>`,
  },
  { published: `${day(-1)}T12:00:00+03:00`, content: '<p>Черновик редакции.</p>' },
  {
    title: 'Как узнать мошенника',
    published: `${day(-9)}T10:30:00+03:00`,
    content: '<p>Банк никогда не спрашивает коды из SMS. Если просят код, положите трубку.</p>',
  },
];

/** Offices, machines, contacts, news, the page behind all links. */
export const info: Area = (bank) => {
  bank.service('atms', () => atms);
  bank.get('/widget/map.js', () => file(mapScript, 'text/javascript; charset=utf-8'));

  bank.service('contacts', () => [
    {
      capt: 'Горячая линия, круглосуточно',
      descr: 'Вопросы о картах, счетах и приложении',
      phone: own.phone,
      email: 'help@bank.example',
    },
    { capt: 'Отделение в Заречье', descr: 'Лесная улица, 20, по будням с 9 до 19', phone: '+7 (012) 400-14-14' },
    { capt: 'Видеоконсультант', descr: 'По будням с 9 до 18', skype: 'zarechny.bank' },
  ]);

  bank.get('/cms/page/:name', ({ params }) =>
    pageWith(params['name'], '<p>Это демо-банк: вместо страницы он показывает только её название.</p>'),
  );

  bank.get('rest/public/atom', ({ query }) => {
    const entries = news()
      .slice(0, Number(query['news_count'] ?? 10))
      .map(
        ({ title, published, content }, index) => `  <entry>
    <id>news-${index + 1}</id>${title ? `\n    <title>${escaped(title)}</title>` : ''}
    <published>${published}</published>
    <content type="html">${escaped(content)}</content>
  </entry>`,
      );
    const feed = `<?xml version="1.0" encoding="utf-8"?>
<feed xmlns="http://www.w3.org/2005/Atom">
  <title>Новости банка</title>
${entries.join('\n')}
</feed>`;
    return file(feed, 'application/atom+xml; charset=utf-8');
  });
};
