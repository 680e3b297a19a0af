import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it } from 'vitest';
import { SectionTabComponent } from './tab.component';
import { SectionTabsComponent } from './tabs.component';

@Component({
  selector: 'app-host',
  imports: [SectionTabComponent, SectionTabsComponent],
  template: `
    <app-tabs (indexChanged)="seen.push($event.label())">
      <app-tab label="Действия" [hidden]="empty()">a</app-tab>
      <app-tab label="Операции">b</app-tab>
    </app-tabs>
  `,
})
class HostComponent {
  empty = signal(false);
  seen: string[] = [];
}

describe('SectionTabsComponent', () => {
  const create = (empty: boolean) => {
    const fixture = TestBed.createComponent(HostComponent);
    fixture.componentInstance.empty.set(empty);
    fixture.detectChanges();
    const element: HTMLElement = fixture.nativeElement;
    return {
      host: fixture.componentInstance,
      tabs: () => [...element.querySelectorAll<HTMLElement>('[role=tab]')],
      marked: () => element.querySelector('[aria-selected=true]')?.textContent.trim(),
      shown: () => element.querySelector('app-tab.active')?.textContent,
      settle: () => fixture.detectChanges(),
    };
  };

  beforeEach(() => TestBed.configureTestingModule({}));

  it('begins with the first panel and reports taps on other tabs only', () => {
    const page = create(false);
    expect([page.marked(), page.shown()]).toEqual(['Действия', 'a']);
    page.tabs()[0].click();
    expect(page.host.seen).toEqual([]);
    page.tabs()[1].click();
    page.settle();
    expect([page.marked(), page.shown()]).toEqual(['Операции', 'b']);
    expect(page.host.seen).toEqual(['Операции']);
  });

  it('shows a hidden first panel without a marked tab', () => {
    const page = create(true);
    expect(page.tabs()).toHaveLength(1);
    expect([page.marked(), page.shown()]).toEqual([undefined, 'a']);
  });

  it('keeps a panel that becomes hidden while it is active', () => {
    const page = create(false);
    page.host.empty.set(true);
    page.settle();
    expect([page.tabs().length, page.shown()]).toEqual([1, 'a']);
  });
});
