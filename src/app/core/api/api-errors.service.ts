import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/** Asks the app to open the login page when a request had no sign-in data. */
@Injectable({ providedIn: 'root' })
export class ApiErrorsService {
  readonly goToLoginPage = new Subject<void>();

  /** Gives the error back. */
  errorHandler<T>(error: T): Promise<T> {
    if (error === 'No auth info provided') this.goToLoginPage.next();
    return Promise.resolve(error);
  }
}
