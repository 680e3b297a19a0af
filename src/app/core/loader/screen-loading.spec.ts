import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { AlertsService } from '../alerts/alerts.service';
import { ScreenLoading } from './screen-loading';

const ask = vi.fn<(id: string) => Promise<string>>();
const show = vi.fn<(answer: string) => boolean | void>();
const showFailure = vi.fn();
let alert: boolean | (() => boolean);

@Component({ selector: 'app-host', template: '{{ loading.data() }}' })
class HostComponent {
  readonly id = input.required<string>();
  readonly loading: ScreenLoading<string> = new ScreenLoading(() => ask(this.id()), {
    alert,
    button: 'Понятно',
    loader: false,
    show,
  });
}

const tick = () => new Promise((resolve) => setTimeout(resolve));

function create(): ScreenLoading<string> {
  const fixture = TestBed.createComponent(HostComponent);
  fixture.componentRef.setInput('id', '7');
  return fixture.componentInstance.loading;
}

async function open(): Promise<ScreenLoading<string>> {
  const loading = create();
  await tick();
  return loading;
}

beforeEach(() => {
  vi.resetAllMocks();
  alert = true;
  TestBed.configureTestingModule({ providers: [{ provide: AlertsService, useValue: { showFailure } }] });
});

it('asks by itself once the screen has its inputs, and before it is drawn: a covered page never is', async () => {
  ask.mockResolvedValue('answer');
  const loading = create();
  await Promise.resolve();
  expect(ask.mock.calls).toEqual([['7']]);
  await tick();
  expect(show).toHaveBeenCalledExactlyOnceWith('answer');
  expect([loading.state(), loading.data()]).toEqual(['ready', 'answer']);
});

it('keeps what it had while it loads again, and when that fails', async () => {
  ask.mockResolvedValueOnce('old').mockRejectedValueOnce('refused').mockResolvedValueOnce('new');
  const loading = await open();
  const seen = [];
  for (let time = 0; time < 2; time++) {
    const loaded = loading.load();
    seen.push([loading.state(), loading.data()]);
    await loaded;
    seen.push([loading.state(), loading.data()]);
  }
  expect(seen).toEqual([
    ['loading', 'old'],
    ['failed', 'old'],
    ['loading', 'old'],
    ['ready', 'new'],
  ]);
  expect(showFailure.mock.calls).toEqual([['refused', 'Понятно']]);
});

it('has nothing to show for an answer without a form', async () => {
  ask.mockResolvedValue('no accounts');
  show.mockReturnValue(false);
  const loading = await open();
  expect([loading.state(), loading.data()]).toEqual(['loading', undefined]);
});

it.each<[string, boolean | (() => boolean), number]>([
  ['always', true, 1],
  ['never', false, 0],
  ['when the page wants it', () => true, 1],
  ['when the page tells it by itself', () => false, 0],
])('raises an alert for a failure: %s', async (_, wanted, alerts) => {
  alert = wanted;
  ask.mockRejectedValue('refused');
  const loading = await open();
  expect([loading.failed(), showFailure.mock.calls.length]).toEqual([true, alerts]);
});
