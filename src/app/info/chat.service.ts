import { Injectable } from '@angular/core';
import { type Observable, of } from 'rxjs';

@Injectable({ providedIn: 'root' })
export class ChatService {
  /** Unread messages; null without a chat. */
  getUnread(): Observable<number | null> {
    return of(null);
  }
}
