import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { paymentRoutes } from '@app/payment/payment.routes';
import { isGovTransfer, type CorrType } from '@app/payment/rur.types';
import { PageLeave } from '@app/shared/components/page/page-leave';
import type { TransferMenuItem } from '@app/shared/components/transfer-menu/transfer-menu.component';
import { gisRoutes } from '../gis.routes';
import { GisPage } from './gis.page';
import { TransferToGovernmentPage } from './transfer-to-government.page';

interface Menu {
  readonly actions: readonly TransferMenuItem[];
  clickItem(item: TransferMenuItem): void;
}

const addresses = [...gisRoutes, ...paymentRoutes].map(({ path }) => path);

it.each([GisPage, TransferToGovernmentPage])('each row of the menu leads to a page of its own, case %#', (page) => {
  const forward = vi.fn<(path: string, state?: { mode: CorrType }) => void>();
  TestBed.configureTestingModule({ providers: [PageLeave, { provide: NavigationService, useValue: { forward } }] });
  const menu: Menu = TestBed.runInInjectionContext(() => new page());
  for (const action of menu.actions) menu.clickItem(action);

  const ways = forward.mock.calls;
  expect(new Set(ways.map((way) => JSON.stringify(way))).size).toBe(menu.actions.length);
  for (const [path, state] of ways) {
    expect(addresses).toContain(path.replace(/^payment\//, ''));
    if (state) expect(isGovTransfer(state.mode)).toBe(true);
  }
});
