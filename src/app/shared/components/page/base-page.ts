import { Directive } from '@angular/core';
import type { ViewDidLeave } from '@ionic/angular/common';
import { Subject } from 'rxjs';

/** Base of the page classes. */
@Directive()
export abstract class BasePage implements ViewDidLeave {
  /** Fires at the first leave and never again, also when another page is only pushed over this one. */
  readonly destroy$ = new Subject<void>();

  /** Off: the customer's own steps back stop here. */
  pageCanLeave = true;

  setPageCanLeave(canLeave: boolean): void {
    this.pageCanLeave = canLeave;
  }

  ionViewDidLeave(): void {
    this.destroy$.next();
    this.destroy$.complete();
  }
}
