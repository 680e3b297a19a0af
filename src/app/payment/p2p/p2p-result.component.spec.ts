import { TestBed } from '@angular/core/testing';
import { afterEach, expect, it, vi } from 'vitest';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { DocumentService } from '@app/documents/document.service';
import { P2pService } from '@app/documents/p2p.service';
import { UnansweredOrders } from '@app/documents/shared/unanswered-orders';
import { ProductsService } from '@app/accounts/products.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { environment } from '@env';
import { P2pResultComponent } from './p2p-result.component';

afterEach(() => void vi.useRealTimers());

const [inDoubt, notConfirmed] = ['Возможно, операция уже выполняется', 'Перевод не подтверждён'];
const [first, second] = ['https://provider.example/pay', 'https://provider.example/code'];
const back = `${environment.cardToCardReturnUrl}?reference=77`;

it.each([
  { status: 'new', visited: [first, back], alert: inDoubt },
  { status: 'wait_confirm', visited: [first, back], alert: inDoubt },
  { status: 'new', visited: [first, second], alert: inDoubt },
  { status: 'draft', visited: [first], alert: notConfirmed },
  { status: undefined, visited: [first], alert: inDoubt },
  { status: 'end', visited: [first], alert: undefined },
])('a card transfer in the state $status, after a visit to $visited', async ({ status, visited, alert }) => {
  vi.useFakeTimers();
  const alerts = { showInfoAlert: vi.fn(), closed: vi.fn() };
  const strikeOut = vi.fn();
  const navigation = {
    state: vi.fn(),
    root: vi.fn(),
    current: () => 'payment/p2p-result',
    locked: () => false,
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: AlertsService, useValue: alerts },
      { provide: DocumentService, useValue: { getDoc: async () => ({ id: '77', status }) } },
      { provide: LoaderControlService, useValue: { during: (work: unknown) => work } },
      { provide: NavigationService, useValue: navigation },
      { provide: P2pService, useValue: { checkPayment: async () => ({}) } },
      { provide: ProductsService, useValue: { resetProductsCacheTimer: vi.fn() } },
      { provide: UnansweredOrders, useValue: { strikeOut } },
    ],
  }).overrideComponent(P2pResultComponent, { set: { template: '', imports: [] } });
  const screen = TestBed.createComponent(P2pResultComponent).componentInstance;
  void screen.checkOperation('77', visited);
  await vi.advanceTimersByTimeAsync(20_000);

  expect(alerts.showInfoAlert.mock.lastCall?.[0].split('.')[0]).toBe(alert);
  expect(!!screen.result()).toBe(!alert);
  // A transfer in doubt stays in the list, so that the customer is asked before the next one.
  expect(strikeOut).toHaveBeenCalledTimes(alert === inDoubt ? 0 : 1);
});
