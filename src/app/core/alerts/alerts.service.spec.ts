import { TestBed } from '@angular/core/testing';
import { AlertController } from '../navigation/overlay-controllers';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { confirmCancel } from '../api/silent-errors';
import { NavigationService } from '../navigation/navigation.service';
import { closedByApp } from '../navigation/overlays';
import { bold, red } from './alert-nodes';
import { AlertsService } from './alerts.service';
import type { AlertOptions, AlertValues } from './alerts.types';

type Button = { text: string; role?: string; handler?: (values: AlertValues) => unknown };

/** An alert as the customer meets it. */
class FakeAlert {
  readonly #closed = Promise.withResolvers<{ role?: string }>();
  readonly inputs: unknown[];
  readonly options: AlertOptions;
  open = false;

  constructor(options: AlertOptions) {
    this.options = options;
    this.inputs = options.inputs ?? [];
  }

  present = () => Promise.resolve(void (this.open = true));
  onWillDismiss = () => this.#closed.promise;
  onDidDismiss = () => this.#closed.promise;
  remove = vi.fn();
  readonly text = document.createElement('div');
  querySelector = (selector: string) => (selector === '.alert-message' ? this.text : null);

  dismiss = (_?: unknown, role?: string) => {
    this.open = false;
    this.#closed.resolve({ role });
    return Promise.resolve(true);
  };

  tap(text: string, values: AlertValues = {}): void {
    const button = (this.options.buttons as (Button | string)[])
      .map((it): Button => (typeof it === 'string' ? { text: it } : it))
      .find((it) => it.text === text)!;
    if (button.handler?.(values) !== false) void this.dismiss(undefined, button.role);
  }
}

describe('AlertsService', () => {
  let alerts: AlertsService;
  let shown: FakeAlert[];
  const navigation = { locked: vi.fn(() => false), root: vi.fn() };
  const settle = () => new Promise((resolve) => setTimeout(resolve));

  beforeEach(() => {
    shown = [];
    vi.clearAllMocks();
    const create = (options: AlertOptions) => {
      shown.push(new FakeAlert(options));
      return Promise.resolve(shown.at(-1));
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: AlertController, useValue: { create } },
        { provide: NavigationService, useValue: navigation },
      ],
    });
    alerts = TestBed.inject(AlertsService);
  });

  it('shows no alert for a silent failure, and one for every other, also without a text', async () => {
    await alerts.showErrorAlert(confirmCancel);
    expect(shown).toHaveLength(0);
    await alerts.showErrorAlert('');
    await alerts.showErrorAlert('Раз<br>два');
    expect(shown.map(({ options }) => options.message)).toEqual(['Ошибка сервера', 'Раз\nдва']);
    expect(shown.map(({ open }) => open)).toEqual([false, true]);
  });

  it('shows a failure under its heading, unless the customer has been told already', async () => {
    await alerts.showFailure({ result: 'leftAttempts' });
    expect([shown.length, await alerts.closed()]).toEqual([0, false]);
    await alerts.showFailure({ errorText: 'Нет средств' });
    await alerts.showFailure(undefined, 'Ок');
    expect(shown.map(({ options }) => [options.header, options.message])).toEqual([
      ['Ошибка', 'Нет средств'],
      ['Внимание!', 'Ошибка сервера'],
    ]);
    shown[1]!.tap('Ок');
    expect(await alerts.closed()).toBe(true);
  });

  it.each([
    ['another alert', () => alerts.showFailure('Ещё одна')],
    ['the lock', () => shown[0]!.dismiss(undefined, closedByApp)],
  ])('does not count an alert as read when it was closed by %s', async (_, close) => {
    void alerts.showFailure({});
    const read = alerts.closed();
    await settle();
    await close();
    expect(await read).toBe(false);
  });

  it('shows words that stand out, but no markup', async () => {
    await alerts.showAlert({ message: ['Платёж ', bold('<i>Ж'), '\n', red('не принят')] });
    expect(shown[0]!.text.innerHTML).toBe('Платёж <b>&lt;i&gt;Ж</b>\n<em>не принят</em>');
  });

  it.each([
    ['the code', (alert: FakeAlert) => alert.tap('OK', { code: '012345' }), { code: '012345' }],
    ['a cancellation', (alert: FakeAlert) => alert.tap('Отмена', { code: '012345' }), confirmCancel],
    ['the lock', (alert: FakeAlert) => alert.dismiss(undefined, closedByApp), confirmCancel],
  ])('ends the prompt for a code with %s', async (_, close, result) => {
    const answer = alerts.showConfirmSmsAlert('Код из SMS', 3).catch((error: unknown) => error);
    await settle();
    expect(shown[0]!.options.subHeader).toBe('Код из SMS (Осталось 3 попытки)');
    await alerts.showErrorAlert('Что-то ещё');
    expect(shown[0]!.open).toBe(true);
    void close(shown[0]!);
    expect(await answer).toEqual(result);
  });

  it('opens nothing over the page on which the app is being locked', async () => {
    navigation.locked.mockReturnValueOnce(true);
    await expect(alerts.showConfirmSmsAlert('Код')).rejects.toBe(confirmCancel);
    expect(shown[0]!.open).toBe(false);
  });

  it('tells a blocked customer why, also after the app closed its windows', async () => {
    await alerts.showBlockedAlert();
    void shown[0]!.dismiss(undefined, closedByApp);
    await settle();
    expect(navigation.root).not.toHaveBeenCalled();
    shown[1]!.tap('ОК');
    await settle();
    expect(navigation.root).toHaveBeenCalledWith('login', undefined, expect.objectContaining({ force: true }));
  });

  it.each([
    ['NOTIFY', 'Введите sms-код (Осталась 1 попытка)', 'tel'],
    ['USER_PASSWORD', 'Введите пароль пользователя (Осталась 1 попытка)', 'password'],
  ])('builds the prompt that confirms a PIN by %s', (type, question, input) => {
    const options = alerts.generatePinAlertOptions(vi.fn(), type, undefined, 1)!;
    expect([options.subHeader, options.inputs![0]!.type]).toEqual([question, input]);
  });
});
