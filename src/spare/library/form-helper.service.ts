import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/** Where all forms of the form engine tell whether they are valid. */
@Injectable({ providedIn: 'root' })
export class FormHelperService {
  /** Asks every form to work out its state again. True: it was to be sent, so all errors show. */
  readonly valueAndValidity$ = new Subject<boolean | void>();
  /** Asks every form to validate itself and to tell the result. */
  readonly valid$ = new Subject<void>();
  /** By the name of the form. */
  allFormsValid: Readonly<Record<string, boolean>> = {};
}
