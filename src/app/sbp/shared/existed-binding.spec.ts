import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { SbpService } from '../sbp.service';
import { existedBinding } from './existed-binding';

@Component({ template: '' })
class Screen {
  readonly open = existedBinding();
}

it.each([
  ['found by its shop keeps its maximum', { sbpLegalEntity: 'L1' }, '', '3000.00'],
  ['found by its shop takes the maximum that he has just typed', { sbpLegalEntity: 'L1' }, '500', '500'],
  ['that the bank has named without its maximum keeps it', { subscriptionToken: 'T' }, '', '3000.00'],
])('a binding %s', async (_, item, typed, maxAmount) => {
  const forward = vi.fn();
  const listed = { subscriptionToken: 'T', subscriptionName: 'Книги', maxAmount: '3000.00' };
  const sbp = {
    findSubscriptionTokenByAccId: async () => listed,
    getSbpSubList: async () => [listed],
    getSbpSubSettings: async () => ({}),
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: AlertsService, useValue: {} },
      { provide: LoaderControlService, useValue: { during: <T>(work: T) => work } },
      { provide: NavigationService, useValue: { forward } },
      { provide: SbpService, useValue: sbp },
    ],
  });
  const { open } = TestBed.createComponent(Screen).componentInstance;
  await open({ item, data: { accId: '1', maxAmount: typed } });
  expect(forward.mock.lastCall![1]).toMatchObject({
    item: { subscriptionName: 'Книги' },
    data: { accId: '1', maxAmount },
    subscriptionToken: 'T',
  });
});
