import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/** The app-wide wish to see the login page. */
@Injectable({ providedIn: 'root' })
export class ApiErrorsService {
  readonly goToLoginPage = new Subject<void>();

  /** Gives the error back. */
  errorHandler<T>(error: T): Promise<T> {
    if (error === 'No auth info provided') this.goToLoginPage.next();
    return Promise.resolve(error);
  }
}
