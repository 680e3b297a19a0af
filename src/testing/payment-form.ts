/*
 * Wires mocks of the API, navigation and alerts into TestBed for tests of payment forms. The mocks
 * are shared by the whole module, so `setUpPaymentForm` has to run before each test, and before
 * the form is created. A test then checks the calls on the exported objects.
 */
import type { Provider, Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { vi } from 'vitest';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ApiService } from '@app/core/api/api.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { NavigationService } from '@app/core/navigation/navigation.service';

/** The bank's answers, by the beginning of the address. */
export type BankAnswers = Record<string, (address: string) => unknown>;

export const api = { get: vi.fn(), post: vi.fn(), publicGet: vi.fn(), API_URL: '/api' };
export const alerts = { showFailure: vi.fn(), showInfoAlert: vi.fn(), closed: vi.fn(), noPaymentAccs: vi.fn() };
export const navigation = {
  forward: vi.fn(async (..._: unknown[]) => true),
  back: vi.fn(async () => true),
  root: vi.fn(),
  watchView: vi.fn((): (() => boolean) => () => true),
};

/** Before each test of a payment form, which then asks a bank with these answers. Its template isn't drawn. */
export function setUpPaymentForm(form: Type<unknown>, answers: BankAnswers, ...providers: Provider[]): void {
  // Has to come before the answers are set below, or it would wipe them too.
  vi.resetAllMocks();
  const ask = async (address: string): Promise<unknown> => {
    // The first matching key wins, in the order of the record, so a longer beginning must stand
    // before a shorter one: with `/pay` ahead of `/pay/list`, the address `/pay/list/1` gets the
    // answer of `/pay`. An address that matches nothing rejects the promise.
    const start = Object.keys(answers).find((one) => address.startsWith(one));
    return answers[start!](address);
  };
  api.get.mockImplementation(ask);
  api.post.mockImplementation(ask);
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiService, useValue: api },
      { provide: NavigationService, useValue: navigation },
      { provide: AlertsService, useValue: alerts },
      { provide: LoaderControlService, useValue: { during: (work: unknown) => work } },
      ...providers,
    ],
  }).overrideComponent(form, { set: { template: '', imports: [] } });
}
