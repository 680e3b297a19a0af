import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ApiService } from '@app/core/api/api.service';
import { CustomerSession } from '@app/core/customer/customer-session';
import { environment } from '@env';
import { ChatService } from './chat.service';

/** What the outside script defines. */
class Widget {
  static made: Widget[] = [];
  readonly handlers: Record<string, (told: unknown) => void> = {};
  readonly customer: string;
  destroyed = false;
  constructor({ credentials }: { credentials: string }) {
    this.customer = credentials;
    Widget.made.push(this);
  }
  on(event: string, handler: (told: unknown) => void): void {
    this.handlers[event] = handler;
  }
  destroy(): void {
    this.destroyed = true;
  }
}

describe('ChatService', () => {
  let settings: Record<string, unknown>;
  let token: unknown;
  /** Addresses of the scripts that were added, and what becomes of the next one. */
  let scripts: string[];
  let loads: boolean;
  let service: ChatService;

  beforeEach(() => {
    Widget.made = [];
    scripts = [];
    loads = true;
    token = 'first';
    settings = { 'IQCHANNELS/ENABLED': 'true', 'IQCHANNELS/URL': 'https://chat.example//' };
    vi.spyOn(document.body, 'append').mockImplementation((script) => {
      scripts.push((script as HTMLScriptElement).src);
      if (loads) Object.assign(window, { IQChannelsWidget: Widget });
      setTimeout(() => (script as HTMLScriptElement).dispatchEvent(new Event(loads ? 'load' : 'error')));
    });
    const get = (path: string): Promise<unknown> => {
      if (path.includes('system/property')) return Promise.resolve(settings);
      return token ? Promise.resolve({ channel: 'bank', token }) : Promise.reject(new Error());
    };
    TestBed.configureTestingModule({ providers: [{ provide: ApiService, useValue: { get } }] });
    service = TestBed.inject(ChatService);
  });

  afterEach(() => {
    vi.restoreAllMocks();
    delete window.IQChannelsWidget;
    (environment as { production: boolean }).production = false;
  });

  const unread = (): Promise<unknown> => firstValueFrom(service.getUnread());

  it('counts with one widget for everybody; each chat page gets its own', async () => {
    expect(await Promise.all([unread(), unread()])).toEqual([0, 0]);
    const [counting] = Widget.made;
    const page = await service.getChat(true);
    expect(Widget.made).toEqual([counting, page?.chat]);
    page?.chat.destroy();
    counting.handlers['unread'](3);
    expect(await unread()).toBe(3);
    expect(Widget.made).toHaveLength(2);
    expect(scripts).toEqual(['https://chat.example/widget/widget.min.js']);
  });

  it.each([true, false])('gives each chat the container that came with it, or the shared one: %s', async (own) => {
    const containers = [1, 2].map(() =>
      Object.assign(document.createElement('div'), { id: 'iqchannels-widget-container' }),
    );
    const host = document.documentElement;
    host.append(containers[0]);
    const counting = await service.getChat();
    if (own) host.append(containers[1]);
    const page = await service.getChat(true);
    expect([counting?.el, page?.el].map((el) => containers.indexOf(el as HTMLDivElement))).toEqual([0, own ? 1 : 0]);
    for (const one of containers) one.remove();
  });

  it.each<[string, () => void]>([
    ['the bank tells no credentials', () => (token = undefined)],
    ['the script does not come', () => (loads = false)],
  ])('asks again after a failure: %s', async (_, trouble) => {
    trouble();
    expect(await service.getChat()).toBeNull();
    expect(await unread()).toBeNull();
    token = 'first';
    loads = true;
    expect(await unread()).toBe(0);
  });

  it.each<[url: unknown, production: boolean, added: boolean]>([
    ['https://chat.example', true, true],
    ['http://chat.example', false, true],
    ['http://chat.example', true, false],
    ['//chat.example', false, false],
    ['javascript:alert(1)//', false, false],
    ['data:text/javascript,', false, false],
    [undefined, false, false],
  ])('loads no script from an insecure address: %s (production: %s)', async (url, production, added) => {
    (environment as { production: boolean }).production = production;
    settings['IQCHANNELS/URL'] = url;
    expect([(await service.getChat()) !== null, scripts.length]).toEqual([added, added ? 1 : 0]);
  });

  it.each(['false', '0', 0, undefined])('has no chat and no script when the switch is %s', async (value) => {
    settings['IQCHANNELS/ENABLED'] = value;
    expect([await unread(), scripts]).toEqual([null, []]);
  });

  it('has new credentials after each sign-in, also for a tab bar that stays', async () => {
    const counts: unknown[] = [];
    service.getUnread().subscribe((count) => counts.push(count));
    await unread();
    const [first] = Widget.made;
    first.handlers['unread'](3);
    token = 'second';
    TestBed.inject(CustomerSession).resumed$.next();
    expect(first.destroyed).toBe(true);
    expect(await unread()).toBe(0);
    await service.getChat(true);
    expect(Widget.made.map(({ customer }) => customer)).toEqual(['first', 'second', 'second']);
    first.handlers['unread'](4);
    Widget.made[1].handlers['unread'](5);
    expect(counts).toEqual([0, 3, 0, 0, 5]);
  });

  it('makes no chat of credentials that were asked for before the sign-in', async () => {
    const late = service.getChat();
    TestBed.inject(CustomerSession).resumed$.next();
    expect(await late).toBeNull();
    expect(await unread()).toBe(0);
    expect(Widget.made).toHaveLength(1);
  });

  it('begins anew with the next customer', async () => {
    await unread();
    const [first] = Widget.made;
    first.handlers['unread'](3);
    const late = service.getChat(true);
    for (let turn = 0; turn < 100 && Widget.made.length < 2; turn++) await null;
    TestBed.inject(CustomerSession).end();
    token = 'second';
    expect(await late).toBeNull();
    expect(Widget.made.map(({ destroyed }) => destroyed)).toEqual([true, true]);
    expect(await unread()).toBe(0);
    first.handlers['unread'](4);
    expect(await unread()).toBe(0);
    expect(Widget.made.at(-1)?.customer).toBe('second');
    expect(scripts).toHaveLength(1);
  });
});
