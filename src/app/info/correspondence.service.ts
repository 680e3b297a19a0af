import { Injectable } from '@angular/core';
import { ReplaySubject } from 'rxjs';

export interface UnreadLetters {
  count?: string | number;
  unreadMails?: { id: string; requiredReading?: unknown }[];
}

@Injectable({ providedIn: 'root' })
export class CorrespondenceService {
  readonly unread$ = new ReplaySubject<UnreadLetters>(1);

  searchUnread(_force = false): void {
    // Asks nothing yet.
  }

  searchUnread$(_force = false): Promise<UnreadLetters> {
    return Promise.resolve({});
  }

  openRequiredLetter(): Promise<boolean> {
    return Promise.resolve(false);
  }
}
