import { Injectable } from '@angular/core';
import type { PlainStore } from './storage.types';

const prefix = '_myDb/';

/** The app's own entries in the web view's local storage. */
@Injectable({ providedIn: 'root' })
export class LocalStore implements PlainStore {
  get(key: string): Promise<unknown> {
    const text = localStorage.getItem(prefix + key);
    if (text === null) return Promise.resolve(undefined);
    try {
      return Promise.resolve(JSON.parse(text));
    } catch {
      return Promise.resolve(text);
    }
  }

  set(key: string, value: unknown): Promise<void> {
    localStorage.setItem(prefix + key, JSON.stringify(value ?? null));
    return Promise.resolve();
  }

  remove(key: string): Promise<void> {
    localStorage.removeItem(prefix + key);
    return Promise.resolve();
  }

  keys(): Promise<string[]> {
    const own = Object.keys(localStorage).filter((key) => key.startsWith(prefix));
    return Promise.resolve(own.map((key) => key.slice(prefix.length)));
  }
}
