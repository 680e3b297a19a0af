import { Injectable } from '@angular/core';
import type { PlainStore } from './storage.types';

const prefix = '_myDb/';

/** The app's own entries in the web view's local storage. */
@Injectable({ providedIn: 'root' })
export class LocalStore implements PlainStore {
  async get(key: string): Promise<unknown> {
    const text = localStorage.getItem(prefix + key);
    if (text === null) return undefined;
    try {
      return JSON.parse(text);
    } catch {
      return text;
    }
  }

  /** Fails when the value is too big for the web view. */
  async set(key: string, value: unknown): Promise<void> {
    localStorage.setItem(prefix + key, JSON.stringify(value ?? null));
  }

  async remove(key: string): Promise<void> {
    localStorage.removeItem(prefix + key);
  }

  async keys(): Promise<string[]> {
    const own = Object.keys(localStorage).filter((key) => key.startsWith(prefix));
    return own.map((key) => key.slice(prefix.length));
  }
}
