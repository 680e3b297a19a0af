import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { SbpSubEditPage } from './sbp-sub-edit.page';

const item = { accId: '9', subscriptionToken: 'T', subscriptionName: 'Кофе', maxAmount: '100.00' };

/** The members of the page that the tests use. */
interface Page {
  accounts(): { id: string }[];
  update(): Promise<void>;
  isSaveActive(): boolean;
  sub(): { form: { patchValue(values: object): void } };
}

it('moves a binding only when the customer has chosen another account', async () => {
  const post = vi.fn().mockRejectedValue({ errorText: 'Нет' });
  const answer = { accIdProducts: { accounts: [{ id: '1' }, { id: '2' }] }, docSettings: [] };
  TestBed.configureTestingModule({
    providers: [
      { provide: ApiService, useValue: { get: async () => answer, post } },
      {
        provide: NavigationService,
        useValue: { state: () => ({ item }), current: () => 'edit', locked: () => false, stay: () => () => undefined },
      },
      { provide: AlertsService, useValue: { showErrorAlert: vi.fn(), showFailure: vi.fn() } },
      { provide: LoaderControlService, useValue: { during: (work: unknown) => work } },
    ],
  }).overrideComponent(SbpSubEditPage, { set: { template: '', imports: [] } });
  const fixture = TestBed.createComponent(SbpSubEditPage);
  const page = fixture.componentInstance as unknown as Page;
  fixture.componentInstance.ionViewWillEnter();
  await vi.waitFor(() => expect(page.sub()).toBeDefined());
  await fixture.whenStable();

  // The bank doesn't offer the bound account, and the picker begins with it all the same.
  expect(page.accounts().map(({ id }) => id)).toEqual(['9', '1', '2']);
  expect(page.isSaveActive()).toBe(false);
  page.sub().form.patchValue({ maxAmount: '100' });
  expect(page.isSaveActive()).toBe(false);
  page.sub().form.patchValue({ maxAmount: '750' });
  expect(page.isSaveActive()).toBe(true);
  await page.update();
  expect(post.mock.lastCall![1]).toEqual({
    accId: '9',
    maxAmount: 750,
    subscriptionToken: 'T',
    subscriptionName: 'Кофе',
  });

  page.sub().form.patchValue({ accId: '2' });
  await page.update();
  expect(post.mock.lastCall![1]).toMatchObject({ accId: '2' });
});
