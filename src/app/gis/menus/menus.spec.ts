import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { PageLeave } from '@app/shared/components/page/page-leave';
import { GisPage } from './gis.page';
import { TransferToGovernmentPage } from './transfer-to-government.page';

it.each([
  [GisPage, [['payment/invoices'], ['payment/gis-search']]],
  [TransferToGovernmentPage, ['nalog', 'tamozh', 'gis_gmp'].map((mode) => ['rur', { mode }])],
])('leads on from each row of the menu, case %#', (page, ways) => {
  const forward = vi.fn();
  TestBed.configureTestingModule({ providers: [PageLeave, { provide: NavigationService, useValue: { forward } }] });
  TestBed.runInInjectionContext(() => {
    const menu = new page();
    for (const action of menu.actions) menu.clickItem(action);
  });
  expect(forward.mock.calls).toEqual(ways);
});
