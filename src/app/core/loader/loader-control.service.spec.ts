import { TestBed } from '@angular/core/testing';
import { LoadingController } from '../navigation/overlay-controllers';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { LoaderControlService } from './loader-control.service';

describe('LoaderControlService', () => {
  let loader: LoaderControlService;
  let shown: string[];
  let making: Promise<void>;
  let toast: ReturnType<typeof vi.fn>;

  const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);

  beforeEach(() => {
    vi.useFakeTimers();
    shown = [];
    making = Promise.resolve();
    const create = ({ message }: { message: string }) =>
      making.then(() => ({
        style: {},
        present: () => Promise.resolve(shown.push(message)),
        dismiss: () => Promise.resolve(shown.pop()),
        remove: () => undefined,
      }));
    TestBed.configureTestingModule({
      providers: [{ provide: LoadingController, useValue: { create } }],
    });
    document.body.innerHTML = '<ion-app></ion-app>';
    loader = TestBed.inject(LoaderControlService);
    toast = vi.spyOn(loader, 'showToast').mockResolvedValue() as never;
  });
  afterEach(async () => {
    // Each loader hears of the alerts of later tests.
    loader.enableLoader(false);
    await pass(1100);
    vi.useRealTimers();
  });

  it('blocks taps as long as it is wanted, and shows its card after a second', async () => {
    const app = document.querySelector('ion-app')!;
    loader.enableLoader(true);
    expect(app.classList).toContain('taps-blocked');
    await pass(990);
    expect(shown).toEqual([]);
    await pass(20);
    expect(shown).toEqual(['Пожалуйста, подождите...']);
    expect(app.classList).toContain('taps-blocked');
    loader.enableLoader(false);
    expect(app.classList).not.toContain('taps-blocked');
  });

  it('shows no card over grey shapes, but when they are gone and the work goes on', async () => {
    document.body.innerHTML =
      '<ion-app><ion-router-outlet><div class="ion-page"><p data-mark="loading"></p></div></ion-router-outlet></ion-app>';
    loader.enableLoader(true);
    await pass(3500);
    expect(shown).toEqual([]);
    document.querySelector('p')!.remove();
    await pass(1100);
    expect(shown).toHaveLength(1);
  });

  it.each([
    ['on, on, off', [true, true, false], 0],
    ['on, off, on', [true, false, true], 1],
    ['on, off', [true, false], 0],
  ])('follows the last call: %s', async (_, calls, overlays) => {
    loader.enableLoader(true);
    await pass(1100);
    calls.forEach((on) => loader.enableLoader(on));
    await pass(1100);
    expect(shown).toHaveLength(overlays);
  });

  it('does not open when the work ends while the overlay is being made', async () => {
    const made = Promise.withResolvers<void>();
    making = made.promise;
    const opened = vi.spyOn(shown, 'push');
    loader.enableLoader(true);
    await pass(1100);
    loader.enableLoader(false);
    made.resolve();
    await pass(1100);
    expect(opened).not.toHaveBeenCalled();
  });

  it('cancels the one-minute timeout with the overlay it was started for', async () => {
    loader.enableLoader(true, undefined, true);
    await pass(50_000);
    loader.enableLoader(false);
    loader.enableLoader(true);
    await pass(59_000);
    expect(shown).toHaveLength(1);
    expect(toast).not.toHaveBeenCalled();

    loader.enableLoader(false);
    loader.enableLoader(true, undefined, true);
    await pass(60_500);
    expect(shown).toHaveLength(0);
    expect(toast).toHaveBeenCalledOnce();
  });

  it('stays until the longest work ends, and hides while an alert is open', async () => {
    const [first, second, question] = [1, 2, 3].map(() => Promise.withResolvers<void>());
    void loader.during(first!.promise);
    void loader.during(second!.promise);
    first!.resolve();
    await pass(1100);
    expect(shown).toHaveLength(1);

    const alert = Object.assign(document.createElement('ion-alert'), { onWillDismiss: () => question!.promise });
    document.body.append(alert);
    alert.dispatchEvent(new Event('ionAlertWillPresent', { bubbles: true }));
    await pass(1100);
    expect(shown).toHaveLength(0);
    question!.resolve();
    await pass(1100);
    expect(shown).toHaveLength(1);
    second!.resolve();
    await pass(1100);
    expect(shown).toHaveLength(0);
  });

  it('does not flash between two requests of one tap', async () => {
    const [first, second] = [1, 2].map(() => Promise.withResolvers<void>());
    void loader.during(first!.promise).then(() => loader.during(second!.promise));
    await pass(1100);
    const closed = vi.spyOn(shown, 'pop');
    first!.resolve();
    await pass(1100);
    expect([shown.length, closed.mock.calls.length]).toEqual([1, 0]);
  });

  it('no longer waits for work that was given up', async () => {
    const [old, work] = [1, 2].map(() => Promise.withResolvers<void>());
    void loader.during(old!.promise);
    await pass(1100);
    loader.enableLoader(false); // by the lock, or by a step back
    void loader.during(work!.promise);
    await pass(1100);
    old!.resolve();
    await pass(1100);
    expect(shown).toHaveLength(1);
    void loader.during(new Promise(() => undefined));
    loader.enableLoader(false);
    void loader.during(Promise.resolve());
    await pass(1100);
    expect(shown).toHaveLength(0);
  });
});
