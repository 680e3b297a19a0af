import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ModalController } from '../navigation/overlay-controllers';
import { beforeEach, expect, it, vi } from 'vitest';
import { NavigationService } from '../navigation/navigation.service';
import { ModalsService } from './modals.service';

@Component({ selector: 'app-window', template: '' })
class WindowComponent {}

class FakeModal {
  readonly #closed = Promise.withResolvers<{ data: unknown }>();
  readonly present = vi.fn();
  readonly remove = vi.fn();
  readonly onDidDismiss = () => this.#closed.promise;
  readonly dismiss = (data?: unknown) => Promise.resolve(this.#closed.resolve({ data }));
}

const navigation = { locked: vi.fn(() => false) };
let modals: ModalsService;
let shown: FakeModal[];
let open: boolean;

beforeEach(() => {
  shown = [];
  const create = () => Promise.resolve(shown[shown.push(new FakeModal()) - 1]);
  TestBed.configureTestingModule({
    providers: [
      { provide: ModalController, useValue: { create } },
      { provide: NavigationService, useValue: navigation },
    ],
  });
  modals = TestBed.inject(ModalsService);
  modals.modalOpen.subscribe((now) => (open = now));
});

const settle = () => new Promise((resolve) => setTimeout(resolve));

it('hands each caller what his own window was closed with', async () => {
  const first = modals.showModal(WindowComponent);
  await settle();
  const second = modals.showModal(WindowComponent);
  await settle();
  await shown[1]!.dismiss('second');
  expect(await second).toBe('second');
  expect(open).toBe(true);
  await shown[0]!.dismiss();
  expect(await first).toBeUndefined();
  expect(open).toBe(false);
});

it('closes all of them without an answer', async () => {
  const answers = [modals.showModal(WindowComponent), modals.showModal(WindowComponent)];
  await settle();
  await modals.closeModals();
  expect(await Promise.all(answers)).toEqual([undefined, undefined]);
  expect(modals.modals).toEqual([]);
});

it('opens nothing while the app is being locked', async () => {
  navigation.locked.mockReturnValueOnce(true);
  expect(await modals.showModal(WindowComponent)).toBeUndefined();
  expect(shown[0]!.present).not.toHaveBeenCalled();
});
