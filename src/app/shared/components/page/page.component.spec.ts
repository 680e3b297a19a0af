import { Component, signal, viewChild } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import { Subject } from 'rxjs';
import { beforeEach, describe, expect, it, vi, type Mock } from 'vitest';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { ModalsService } from '@app/core/alerts/modals.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { PageComponent } from './page.component';

@Component({
  imports: [PageComponent],
  template: `
    <app-page
      title="Перевод"
      backBtn
      [refresher]="false"
      [noScroll]="$any(false)"
      [customBackBtnFunction]="leave"
      [keyBackFunction]="key()"
      #back
    />
    <app-page [backBtn]="false" [showMediumBg]="$any(false)" [customBackBtnFunction]="leave" #custom />
    <app-page [backBtn]="$any(undefined)" #plain [tabBar]="{ active: 'login', tabBar: 'login' }" />
  `,
})
class HostComponent {
  readonly leave = vi.fn();
  readonly key = signal<Mock | undefined>(undefined);
  readonly back = viewChild.required<PageComponent>('back');
  readonly custom = viewChild.required<PageComponent>('custom');
  readonly plain = viewChild.required<PageComponent>('plain');
}

describe('PageComponent', () => {
  const navigation = {
    back: vi.fn(),
    leave: vi.fn(),
    staying: vi.fn(() => false),
    watchView: () => () => true,
    locked: () => false,
    browserBack$: new Subject<(way: () => unknown) => void>(),
  };
  let fixture: ComponentFixture<HostComponent>;
  let host: HostComponent;

  beforeEach(async () => {
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        { provide: ModalController, useValue: {} },
        { provide: NavigationService, useValue: navigation },
        { provide: ServerSettingsService, useValue: {} },
      ],
    });
    fixture = TestBed.createComponent(HostComponent);
    await fixture.whenStable();
    host = fixture.componentInstance;
  });

  it('reads its boolean inputs as the pages write them', () => {
    const { back, custom, plain } = host;
    expect([back().backBtn(), custom().backBtn(), plain().backBtn()]).toEqual([true, false, true]);
    expect([back().refresher(), back().noScroll(), custom().showMediumBg()]).toEqual([false, true, true]);
  });

  it("takes the phone's back key as a step back, and hides the loader, where the header has a button", () => {
    const loader = vi.spyOn(TestBed.inject(LoaderControlService), 'enableLoader');
    host.plain().handleBack();
    expect(loader).toHaveBeenCalledWith(false);
    expect(navigation.leave).toHaveBeenCalledOnce();
  });

  it.each([
    ['with an arrow', () => host.back()],
    ['without one', () => host.custom()],
  ])("calls the page's own back function for arrow, key and browser alike, %s", (_, page) => {
    const others = [host.back(), host.custom()].filter((other) => other !== page());
    others.forEach((other) => vi.spyOn(other, 'handleBack').mockReturnValue());
    page().goBack();
    page().handleBack();
    navigation.browserBack$.next((way) => way());
    expect(host.leave).toHaveBeenCalledTimes(3);
    expect([navigation.leave.mock.calls.length, navigation.back.mock.calls.length]).toEqual([0, 0]);
  });

  it('may have another back function for all but the arrow', async () => {
    host.key.set(vi.fn());
    await fixture.whenStable();
    host.back().goBack();
    expect([host.leave.mock.calls.length, host.key()!.mock.calls.length]).toEqual([1, 0]);
    host.back().handleBack();
    expect([host.leave.mock.calls.length, host.key()!.mock.calls.length]).toEqual([1, 1]);
  });

  it('ignores a step back while a window is open or an order is on its way', () => {
    TestBed.inject(ModalsService).modalOpen.next(true);
    expect(host.custom().isModalOpen).toBe(true);
    host.custom().handleBack();
    TestBed.inject(ModalsService).modalOpen.next(false);
    navigation.staying.mockReturnValueOnce(true);
    host.custom().handleBack();
    navigation.staying.mockReturnValueOnce(true);
    host.custom().goBack();
    expect(host.leave).not.toHaveBeenCalled();
  });
});
