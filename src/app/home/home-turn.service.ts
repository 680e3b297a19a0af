import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

/**
 * After a sign-in several things open by themselves at home: a question, a notice, a letter. Home shows its
 * own one after another; other areas wait here until it has finished.
 */
@Injectable({ providedIn: 'root' })
export class HomeTurn {
  /** Home is in view and opens nothing more. */
  readonly free$ = new BehaviorSubject(false);
}
