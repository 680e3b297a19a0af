import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { opened$ } from '@app/platform/browser';
import { expect, it, vi } from 'vitest';
import { SafeHtmlDirective } from './safe-html.directive';

@Component({ imports: [SafeHtmlDirective], template: '<div [appSafeHtml]="text()"></div>' })
class Host {
  readonly text = signal('');
}

it('shows formatted text, runs nothing in it and opens its links outside', async () => {
  const host = TestBed.createComponent(Host);
  const element = host.nativeElement as HTMLElement;
  const show = async (html: string): Promise<string> => {
    host.componentInstance.text.set(html);
    element.firstElementChild!.textContent = 'before';
    await host.whenStable();
    await vi.waitFor(() => expect(element.textContent).not.toBe('before'));
    return element.firstElementChild!.innerHTML;
  };
  expect(await show('<p style="color: red">Ставка <b>12%</b></p><ul><li>да</li></ul>')).toBe(
    '<p style="color: red">Ставка <b>12%</b></p><ul><li>да</li></ul>',
  );
  const news =
    '<section><del>15%</del> <q>Наш</q> <a href="tg://resolve?domain=bank">чат</a></section>' +
    '<ol start="4" type="a"><li value="6">да</li></ol>';
  expect(await show(news)).toBe(news);
  const table =
    '<table width="100%"><tbody><tr><td colspan="2" rowspan="3" align="right" valign="top">' +
    '<font color="red" size="2">12%</font></td></tr></tbody></table>';
  expect(await show(table)).toBe(table);
  expect(
    await show(
      '<img src="x" onerror="alert(1)"><script>alert(1)</script><form action="https://x.ru">a<input></form>' +
        '<a href="javascript:alert(1)">b</a><a href="bank190000000458://x">c</a><iframe src="https://x.ru"></iframe><style>*{display:none}</style>',
    ),
  ).toBe('<img>a<a>b</a><a>c</a>');

  await show('<a href="https://bank.ru/rules"><b>Правила</b></a>');
  const opened: string[] = [];
  const watch = opened$.subscribe((address) => opened.push(address));
  vi.spyOn(window, 'open').mockReturnValue(null);
  const tap = new MouseEvent('click', { bubbles: true, cancelable: true });
  element.querySelector('b')!.dispatchEvent(tap);
  watch.unsubscribe();
  expect([opened, tap.defaultPrevented]).toEqual([['https://bank.ru/rules'], true]);
});
