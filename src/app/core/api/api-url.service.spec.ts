import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it } from 'vitest';
import { environment } from '@env';
import { LocalStore } from '../storage/local-store.service';
import { ApiUrlService } from './api-url.service';

const settled = () => new Promise((resolve) => setTimeout(resolve));

beforeEach(() => localStorage.clear());

it('prefers the address a tester chose to that of the build', async () => {
  const store = TestBed.inject(LocalStore);
  const first = TestBed.inject(ApiUrlService);
  await settled();
  expect([first.apiUrl, await store.get('API_URL')]).toEqual([environment.API_URL, environment.API_URL]);
  first.setApiUrl('https://test.example/api///');
  expect(first.apiUrl).toBe('https://test.example/api');

  TestBed.resetTestingModule();
  const next = TestBed.inject(ApiUrlService);
  await settled();
  expect(next.apiUrl).toBe('https://test.example/api');
});
