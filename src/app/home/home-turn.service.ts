import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

/**
 * After a sign-in several things want to open by themselves at home: the guide, a question, a notice, a letter. Home
 * lets them come one after another; whoever is not home's own waits here until all of that is over.
 */
@Injectable({ providedIn: 'root' })
export class HomeTurn {
  /** Home is in view and opens nothing more. */
  readonly free$ = new BehaviorSubject(false);
}
