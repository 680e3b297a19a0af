/*
 * Drives the form controls of the kit through their rendered page. Tests build a component with
 * show, which sets inputs by name, and read the result with all and texts; both run change
 * detection first, so a test can click or set a signal and look at once. Listeners are attached
 * before the first interaction, so the number and order of events are checked along with the look.
 */
import { Component, signal, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { afterEach, describe, expect, it, vi } from 'vitest';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { digitMask } from '@app/core/utils/masks';
import { CheckboxComponent } from './checkbox.component';
import { MultiSelectComponent, type MultiSelectItem } from './multi-select.component';
import { PeriodDatepickerComponent } from './period-datepicker.component';
import { TabComponent } from './tab.component';
import { TabsComponent } from './tabs.component';
import { TextMaskDirective } from './text-mask.directive';

/**
 * Creates a component with its inputs in place before the first rendering, so required inputs are
 * there in time.
 */
function show<T>(type: Type<T>, inputs: Record<string, unknown> = {}) {
  const fixture = TestBed.createComponent(type);
  // Also serves for later changes: inputs that aren't named keep their values.
  const set = (values: Record<string, unknown>): void => {
    for (const [name, value] of Object.entries(values)) fixture.componentRef.setInput(name, value);
    TestBed.tick();
  };
  set(inputs);
  const all = <E extends HTMLElement = HTMLInputElement>(selector: string): E[] => {
    // Without this tick a query after a click would still see the old page.
    TestBed.tick();
    return [...(fixture.nativeElement as Element).querySelectorAll<E>(selector)];
  };
  const texts = (selector: string): string[] => all(selector).map(({ textContent }) => textContent.trim());
  return { component: fixture.componentInstance, set, all, texts };
}

// Fake timers left on would stall later tests that wait for real time.
afterEach(() => vi.useRealTimers());

describe('MultiSelectComponent', () => {
  // The label doubles as the value, and only the label "All" makes an entry the "all" entry.
  const entries = (...labels: string[]): MultiSelectItem[] =>
    labels.map((label) => ({ label, value: label, all: label === 'All' }));
  const open = (inputs: Record<string, unknown>) => {
    const page = show(MultiSelectComponent, inputs);
    const reported: string[] = [];
    // Turned into a string at once, because the component changes the same entries again at the
    // next click; a kept list would show the latest ticks for all events.
    page.component.multiSelectChange.subscribe((list) =>
      reported.push(list.flatMap(({ chosen, value }) => (chosen ? value : [])).join()),
    );
    page.all('button')[0].click();
    // Clicks the input at that index and returns the text of the dropdown's button after it.
    const pick = (index: number): string => (page.all('input')[index].click(), page.texts('button')[0]);
    return { ...page, reported, pick, isOpen: () => page.all('.menu').length > 0 };
  };

  it('ticks "all" exactly when all others are ticked', () => {
    const { pick, reported, texts, all } = open({ checkboxList: entries('All', 'A', 'B', 'C') });
    expect(texts('button')).toEqual(['Ничего не выбрано']);
    // Ticking "All" ticks the three others too; unticking B then takes the tick from "All" as
    // well, which leaves A and C.
    expect([pick(0), pick(2)]).toEqual(['Все', 'A, C']);
    expect(all('input').map(({ checked }) => checked)).toEqual([false, true, false, true]);
    // B completes the set again, so "All" gets its tick back by itself; a click on it then clears
    // the whole list.
    expect([pick(2), pick(0)]).toEqual(['Все', 'Ничего не выбрано']);
    expect(reported).toEqual(['All,A,B,C', 'A,C', 'All,A,B,C', '']);
  });

  it('does not mistake an ordinary first entry for "all"', () => {
    const { pick, texts, set } = open({ checkboxList: entries('A', 'B'), labelWhenNothingChosen: 'Счета' });
    // The names follow the order of the list, not of the clicks: B is ticked first, yet the text
    // is "A, B".
    expect([texts('button')[0], pick(1), pick(0), pick(1)]).toEqual(['Счета', 'B', 'A, B', 'A']);
    // A is still chosen here, but a fixed label wins over the chosen entries.
    set({ label: 'Фильтр' });
    expect(texts('button')).toEqual(['Фильтр']);
  });

  it('keeps one of its radio buttons, and closes a moment later', () => {
    vi.useFakeTimers();
    // Only the entry at index 0 starts as chosen; the counts lie on both sides of the badge's
    // limit, with zero as the empty case.
    const checkboxList = entries('A', 'B', 'C').map((entry, at) => ({
      ...entry,
      chosen: !at,
      count: [99, 100, 0][at],
    }));
    const { pick, reported, isOpen, texts } = open({ checkboxList, radioType: true });
    expect(texts('app-count-badge')).toEqual(['99', '99+', '']);
    // The choice of B is reported with A already cleared, while the menu still stands open.
    expect([pick(1), reported, isOpen()]).toEqual(['B', ['B'], true]);
    // Matches the closing delay of the component; a longer delay there needs a longer step here.
    vi.advanceTimersByTime(200);
    expect(isOpen()).toBe(false);
  });

  it('shares its group of radio buttons with no other list', () => {
    const names = () =>
      open({ checkboxList: entries('A', 'B'), radioType: true })
        .all('input')
        .map(({ name }) => name);
    // Four buttons in two lists yield two names: one shared within a list, another for the next
    // list.
    expect(new Set([...names(), ...names()]).size).toBe(2);
  });

  it('closes at a click beside it, unless that hits an icon, and when it is disabled', () => {
    const { isOpen, all, set } = open({ checkboxList: entries('A') });
    const icon = document.body.appendChild(document.createElementNS('http://www.w3.org/2000/svg', 'svg'));
    // An SVG element has no click() method, and the event must bubble to reach the listener on the
    // document.
    icon.dispatchEvent(new Event('click', { bubbles: true }));
    icon.remove();
    expect(isOpen()).toBe(true);
    document.body.click();
    expect(isOpen()).toBe(false);
    all('button')[0].click();
    // Switching the list off closes the open menu, and the click that follows must not open it
    // again.
    set({ disabled: true });
    all('button')[0].click();
    expect(isOpen()).toBe(false);
  });
});

describe('CheckboxComponent', () => {
  it('reports its changes while it is on, and may have a link for a label', () => {
    const { component, all, set, texts } = show(CheckboxComponent, { label: 'Согласен' });
    const reported: boolean[] = [];
    component.checkboxChange.subscribe((ticked) => reported.push(ticked));
    all('label')[0].click();
    // The click has only been reported; the tick waits until the chosen input is set.
    expect(all('input:checked, .active')).toEqual([]);
    set({ chosen: true });
    expect(all('input:checked, .active')).toHaveLength(2);
    set({ disabled: true, url: 'https://bank.example/terms' });
    all('input')[0].click();
    // The click on the disabled box added nothing to the single report from before.
    expect(reported).toEqual([true]);
    expect(texts('a[target=_blank][href="https://bank.example/terms"]')).toEqual(['Согласен']);
  });
});

/**
 * Three tabs for the tests: one with a translated label and a count, a plain one, and one that
 * leads to another page.
 */
@Component({
  selector: 'app-tabs-host',
  imports: [TabComponent, TabsComponent],
  template: `
    <app-tabs [initialIndex]="1" [currentIndex]="current()" (selectTab)="seen.push($event)">
      <app-tab label="All" [number]="150">a</app-tab>
      <app-tab label="B">b</app-tab>
      <app-tab label="C" routerLink="home">c</app-tab>
    </app-tabs>
  `,
})
class TabsHostComponent {
  /**
   * Undefined at first, so that initialIndex decides which tab is open.
   */
  readonly current = signal<number | undefined>(undefined);
  /**
   * Takes the reported indexes and the paths of the fake navigation alike, which shows their order
   * in one list.
   */
  readonly seen: unknown[] = [];
}

describe('TabsComponent', () => {
  it('follows the index it is given without an event, unless that is out of range', () => {
    const { component, texts } = show(TabsHostComponent);
    const shownAt = (index: number): string[] => (component.current.set(index), texts('app-tab'));
    expect(texts('[role=tab]')).toEqual(['Все99+', 'B', 'C']);
    expect(texts('[aria-selected=true], .active')).toEqual(['B', 'b']);
    expect(shownAt(2)).toEqual(['', '', 'c']);
    // There is no tab at index 7, so the one at 2 stays open.
    expect(shownAt(7)).toEqual(['', '', 'c']);
    expect(component.seen).toEqual([]);
  });

  it('reports a tap on another tab, and then opens its page', () => {
    const forward = (path: string): number => component.seen.push(path);
    // Has to come before show, since providers can't be changed once a component was created. The
    // function forward uses component only when it is called, by which time it exists.
    TestBed.configureTestingModule({ providers: [{ provide: NavigationService, useValue: { forward } }] });
    const { component, all } = show(TabsHostComponent);
    // Tab 1 is open already, so the first tap reports nothing; 0 and 2 are reported, "home"
    // follows the 2, and the repeated tap on 2 is ignored.
    for (const index of [1, 0, 2, 2]) all('[role=tab]')[index].click();
    expect(component.seen).toEqual([0, 2, 'home']);
  });
});

describe('PeriodDatepickerComponent', () => {
  const create = () => {
    // Months count from zero: the value is 1 March and the upper limit 31 December 2027.
    const page = show(PeriodDatepickerComponent, { value: new Date(2027, 2, 1), max: new Date(2027, 11, 31) });
    const reported: (Date | null)[] = [];
    page.component.dateChange.subscribe((day) => reported.push(day));
    const [field] = page.all('input');
    const change = (text: string): void => {
      field.value = text;
      field.dispatchEvent(new Event('change'));
    };
    return { ...page, field, change, reported };
  };

  // The limit itself may be picked; the day after it and an emptied field both give null.
  it.each([
    ['2027-12-31', new Date(2027, 11, 31)],
    ['2028-01-01', null],
    ['', null],
  ])('reports "%s" as %s', (text, day) => {
    const { change, field, reported } = create();
    change(text);
    // Leaving the field after a reported change must not report the same day twice.
    field.dispatchEvent(new Event('blur'));
    expect(reported).toEqual([day]);
  });

  it('reports a typed day only when the field is left', () => {
    const { change, field, reported } = create();
    for (const year of ['0002', '0020', '0202', '2026']) {
      // The key press has to precede the change, as it marks the change as typed. The last digits
      // of the four years, 2, 0, 2 and 6, are the keys for 2026.
      field.dispatchEvent(new KeyboardEvent('keydown', { key: year[3] }));
      change(`${year}-03-01`);
    }
    expect(reported).toEqual([]);
    field.dispatchEvent(new Event('blur'));
    expect(reported).toEqual([new Date(2026, 2, 1)]);
  });

  it('shows the local day that it is given', () => {
    const { field, set } = create();
    expect(field.value).toBe('2027-03-01');
    // An invalid date empties the field instead of throwing.
    set({ value: new Date(NaN) });
    expect(field.value).toBe('');
  });
});

@Component({
  selector: 'app-mask-host',
  imports: [TextMaskDirective],
  template: `
    <div appTextMask [TextMask]="mask">
      <span><input /></span><input /><input />
    </div>
    <div appTextMask><input /></div>
  `,
})
class MaskHostComponent {
  readonly mask = digitMask('dd-dd');
}

describe('TextMaskDirective', () => {
  // The input inside the span isn't a direct child and stays as typed; the second is the first
  // direct child and becomes 12-34. The last one stands under a directive without a mask.
  it('shapes the first input among its children, and no other', () => {
    const inputs = show(MaskHostComponent).all('input');
    for (const input of inputs) {
      input.value = '1234';
      input.dispatchEvent(new Event('input'));
    }
    expect(inputs.map(({ value }) => value)).toEqual(['1234', '12-34', '1234', '1234']);
  });
});
