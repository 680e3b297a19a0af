import { describe, expect, it } from 'vitest';
import { ApiUrlService } from '@app/core/api/api-url.service';
import { ConfigUtilService } from '../../library/config-util.service';
import { showForm } from '../../../testing/dynamic-form';

const items = ['a', 'b', 'c'].map((code) => ({ code, imageUrl: `/${code}.png`, description: `Карта ${code}` }));

async function show(selected?: string, host?: string) {
  const carousel = { items, selectedItem: selected ? { code: selected } : undefined };
  const providers = [
    { provide: ApiUrlService, useValue: { apiUrl: 'https://bank.example' } },
    { provide: ConfigUtilService, useValue: { adminConfig: { data: { host } } } },
  ];
  const page = await showForm([{ name: 'design', component: { type: 'carousel' }, carousel }], { providers });
  const pictures = () => page.all<HTMLImageElement>('img');
  return {
    ...page,
    pictures,
    state: () => [
      pictures()
        .map(({ alt }) => alt)
        .join(),
      page.control.value,
    ],
  };
}

describe('the web field of pictures', () => {
  it.each([
    ['c', 'c'],
    ['unknown', 'a'],
    [undefined, 'a'],
  ])('with %s selected shows and holds %s', async (selected, code) => {
    expect((await show(selected)).state()).toEqual([`Карта ${code}`, code]);
  });

  it.each([
    ['https://images.example', 'https://images.example/a.png'],
    [undefined, 'https://bank.example/a.png'],
  ])('with the image host %s fetches %s', async (host, address) => {
    expect((await show('a', host)).pictures()[0].src).toBe(address);
  });

  it('writes the slide of a tapped dot, follows its control, and stays as it is when it is read-only', async () => {
    const { state, tap, all, control, config, settle } = await show();
    await tap('Карта b');
    expect(state()).toEqual(['Карта b', 'b']);
    expect(all('button').map(({ ariaPressed }) => ariaPressed)).toEqual(['false', 'true', 'false']);
    control.reset();
    config.visual.visualDisabled.set(true);
    await settle();
    await tap('Карта c');
    expect(state()).toEqual(['', null]);
  });
});
