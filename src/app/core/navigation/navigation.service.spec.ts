import { TestBed } from '@angular/core/testing';
import { afterEach, expect, it } from 'vitest';
import { NavigationService } from './navigation.service';

afterEach(() => document.body.replaceChildren());

it.each([
  ['pin', 2, true],
  ['login', 2, true],
  ['login', 1, false],
  ['registration', 2, false],
])('once the customer is signed out and "%s" has come, with %d pages in view: locked %s', (page, pages, locked) => {
  const outlet = document.createElement('ion-router-outlet');
  outlet.innerHTML = '<div class="ion-page"></div>'.repeat(pages);
  document.body.append(outlet);
  const navigation = TestBed.inject(NavigationService);
  navigation.watchLock(
    () => false,
    () => true,
  );
  navigation.current.set(page);
  expect(navigation.locked()).toBe(locked);
});
