import { Component, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ModalController } from '@ionic/angular/modal-controller';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ServerSettingsService } from '@app/core/settings/server-settings.service';
import { ModalsService } from '../alerts/modals.service';
import { LoaderControlService } from '../loader/loader-control.service';
import { PageComponent } from './page.component';

@Component({
  imports: [PageComponent],
  template: `
    <app-page title="Перевод" backBtn [refresher]="false" [noScroll]="false" [customBackBtnFunction]="leave" #back />
    <app-page [backBtn]="false" [showMediumBg]="false" [customBackBtnFunction]="leave" #custom />
    <app-page [backBtn]="$any(undefined)" #plain [tabBar]="{ active: 'login', tabBar: 'login' }" />
  `,
})
class HostComponent {
  readonly leave = vi.fn();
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
  };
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
    const fixture = TestBed.createComponent(HostComponent);
    await fixture.whenStable();
    host = fixture.componentInstance;
  });

  it('reads its switches as the pages write them', () => {
    const { back, custom, plain } = host;
    expect([back().backBtn(), custom().backBtn(), plain().backBtn()]).toEqual([true, false, true]);
    expect([back().refresher(), back().noScroll(), custom().showMediumBg()]).toEqual([false, true, true]);
  });

  it("takes the phone's back key as a step back, and hides the loader, where the header has a button", () => {
    const loader = vi.spyOn(TestBed.inject(LoaderControlService), 'enableLoader');
    host.back().handleBack();
    expect(loader).toHaveBeenCalledWith(false);
    expect(navigation.leave).toHaveBeenCalledOnce();
    expect(host.leave).not.toHaveBeenCalled();
    host.back().goBack();
    expect(host.leave).toHaveBeenCalledOnce();
  });

  it("takes it as the page's own way out where the header has none", () => {
    host.custom().handleBack();
    expect(host.leave).toHaveBeenCalledOnce();
    expect(navigation.back).not.toHaveBeenCalled();
  });

  it('leaves it to an open window, and to an order on its way', () => {
    TestBed.inject(ModalsService).modalOpen.next(true);
    expect(host.custom().isModalOpen).toBe(true);
    host.custom().handleBack();
    TestBed.inject(ModalsService).modalOpen.next(false);
    navigation.staying.mockReturnValueOnce(true);
    host.custom().handleBack();
    expect(host.leave).not.toHaveBeenCalled();
  });
});
