import { TestBed } from '@angular/core/testing';
import { afterEach, describe, expect, it, vi } from 'vitest';
import { PrefixedApiService } from '@app/core/api/prefixed-api.service';
import { BankSearchService } from '../../library/bank-search.service';
import { handsOn, showForm } from '../../../testing/dynamic-form';

const banks = [
  { bik: '044525101', name: 'Первый банк' },
  { bik: '044525202', name: 'Второй банк' },
];
const foreignBanks = [
  { swift: 'NHBKXX22', name: 'NORTH BANK', place: 'RIVERTON', address: '12 Harbour St', zipCode: '10120' },
  { swift: 'NHBLXX33', name: 'LAKE BANK' },
];

async function showSearch(type: 'biksearch' | 'swiftsearch') {
  const directory = { asked: [] as string[], delay: 100, fails: false };
  const publicGet = async (path: string) => {
    const text = decodeURIComponent(path.split('=').at(-1)!);
    const { delay, fails } = directory;
    directory.asked.push(text);
    await new Promise((done) => setTimeout(done, delay));
    if (fails) throw new Error('offline');
    const found = [...banks, ...foreignBanks].filter((bank) =>
      ('bik' in bank ? bank.bik : bank.swift).startsWith(text),
    );
    // One bank comes without its list, none as an empty body.
    return found.length > 1 ? found : (found[0] ?? '');
  };
  const form = await showForm([{ name: 'code', component: { type, title: 'Код' } }], {
    providers: [{ provide: PrefixedApiService, useValue: { publicGet } }],
  });
  vi.useFakeTimers();
  const wait = async (ms = 0) => {
    await vi.advanceTimersByTimeAsync(ms);
    TestBed.tick();
  };
  return {
    ...form,
    ...handsOn(form.element, wait),
    directory,
    wait,
    offered: () => form.texts('[role=listbox]:not([inert]) [role=option] > :first-child'),
    /** The code and the bank as they are shown, and what the form holds. */
    state: () => [...form.all<HTMLInputElement>('input, textarea').map(({ value }) => value), form.control.value || ''],
  };
}

afterEach(() => vi.useRealTimers());

describe('the search by identification code', () => {
  const first = [banks[0].bik, banks[0].name, banks[0].bik];

  it('asks after a pause in typing, from three characters on, and once for one text', async () => {
    const { type, wait, line, directory } = await showSearch('biksearch');
    await type('04');
    await wait(1000);
    await type('049');
    await wait(499);
    await type('0499');
    await wait(499);
    expect(directory.asked).toEqual([]);
    await wait(101);
    line().click();
    await wait(1000);
    expect(directory.asked).toEqual(['0499']);
  });

  it('takes a tapped bank and publishes it, without any form event', async () => {
    const { type, wait, line, tap, offered, state, events } = await showSearch('biksearch');
    line().focus();
    await type('044');
    await wait(600);
    expect([offered(), state()]).toEqual([banks.map(({ bik }) => bik), ['044', '', '']]);
    await tap('Первый');
    expect([offered(), state(), events]).toEqual([[], first, []]);
    expect(TestBed.inject(BankSearchService).selectedBik$.value).toEqual(banks[0]);
  });

  it('drops bank and value with the first change of the code, and finds them again', async () => {
    const { type, wait, line, state, offered } = await showSearch('biksearch');
    line().focus();
    await type(banks[0].bik);
    await wait(600);
    expect(state()).toEqual(first);
    line().click();
    await type('044525109');
    expect(offered()).toEqual([]);
    line().blur();
    await wait();
    expect(state()).toEqual(['044525109', '', '']);
    expect(TestBed.inject(BankSearchService).selectedBik$.value).toBeUndefined();
    await type(banks[0].bik);
    await wait(600);
    expect(state()).toEqual(first);
  });

  it('neither offers nor takes anything for an unknown code', async () => {
    const { type, wait, line, offered, state } = await showSearch('biksearch');
    line().focus();
    await type('044525999');
    await wait(600);
    expect([offered(), state()]).toEqual([[], ['044525999', '', '']]);
  });

  it('takes no answer to a code that has been changed meanwhile', async () => {
    const { type, wait, state } = await showSearch('biksearch');
    await type(banks[0].bik);
    await wait(550);
    await type('044525999');
    await wait(100);
    expect(state()).toEqual(['044525999', '', '']);
  });

  it('takes an offered code when the field is left before the pause ends', async () => {
    const { type, wait, line, state } = await showSearch('biksearch');
    line().focus();
    await type('044');
    await wait(600);
    await type(banks[0].bik);
    line().blur();
    await wait();
    expect(state()).toEqual(first);
  });

  it('cuts a longer text to nine characters when it is entered', async () => {
    const { type, wait, line } = await showSearch('biksearch');
    await type('04452510177');
    line().focus();
    await wait();
    expect(line().value).toBe('044525101');
  });
});

describe('the search by SWIFT code', () => {
  it('asks at every change, and only the newest answer counts', async () => {
    const { type, wait, line, offered, directory } = await showSearch('swiftsearch');
    line().click();
    await type('NH');
    await type('NHB');
    directory.delay = 10;
    await type('NHBL');
    await wait(100);
    expect([directory.asked, offered()]).toEqual([['NHB', 'NHBL'], ['NHBLXX33 - LAKE BANK']]);
  });

  it('waits for a tap while the list is open, and never keeps a code that is no longer shown', async () => {
    const { type, wait, line, tap, state } = await showSearch('swiftsearch');
    line().click();
    await type('NHBLXX33');
    await wait(100);
    expect(state()).toEqual(['NHBLXX33', '', '']);
    await tap('LAKE');
    expect(state()).toEqual(['NHBLXX33', 'LAKE BANK', 'NHBLXX33']);
    for (const text of ['NHBLXX3', 'NHB', '']) {
      await type(text);
      expect(state()).toEqual([text, '', text]);
    }
  });

  it.each([
    ['NHBLXX33', 'LAKE BANK', 'NHBLXX33'],
    ['NHBLXX3', '', ''],
  ])('left without a tap after %s, shows the bank %j and holds %j', async (text, bank, held) => {
    const { type, wait, line, state } = await showSearch('swiftsearch');
    line().click();
    await type(text);
    await wait(100);
    document.body.click();
    await wait();
    expect(state()).toEqual([text, bank, held]);
  });
});

describe.each([
  ['biksearch', banks[0].bik, banks[0].name],
  ['swiftsearch', 'NHBKXX22', 'NORTH BANK, RIVERTON, 12 Harbour St, 10120'],
] as const)('a %s', (kind, code, name) => {
  it('names the bank of a written code, and forgets it with the code', async () => {
    const { control, wait, state } = await showSearch(kind);
    control.setValue(code);
    await wait(100);
    expect([state(), control.dirty]).toEqual([[code, name, code], false]);
    control.reset();
    await wait();
    expect(state()).toEqual(['', '', '']);
  });

  it('ends the spinner of a failed search, says so, and searches the same text again', async () => {
    const { type, wait, line, all, offered, directory } = await showSearch(kind);
    const signs = () => ['app-spinner', '[role=alert]'].filter((selector) => all(selector).length);
    Object.assign(directory, { fails: true, delay: 1000 });
    await type(code.slice(0, 3));
    await wait(600);
    expect(signs()).toEqual(['app-spinner']);
    await wait(1000);
    expect(signs()).toEqual(['[role=alert]']);
    directory.fails = false;
    line().click();
    await wait(1000);
    expect([signs(), offered().length]).toEqual([[], 2]);
  });

  it('leaves the form alone once it is gone', async () => {
    const { type, wait, fixture, control, directory } = await showSearch(kind);
    directory.delay = 1000;
    await type(code);
    await wait(600);
    fixture.destroy();
    await wait(1000);
    expect(control.dirty).toBe(false);
    expect(TestBed.inject(BankSearchService).selectedBik$.value).toBeUndefined();
  });
});
