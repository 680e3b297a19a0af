import { Directive, type OnDestroy, output } from '@angular/core';
import { Subject } from 'rxjs';

/** Base of the components that send documents. */
@Directive()
export abstract class BaseDocumentComponent implements OnDestroy {
  protected readonly stop$ = new Subject<void>();

  /** Whether the hosting page may be left. */
  readonly pageCanLeave = output<boolean>();

  /** The document that the first submit created: a further one changes it instead of making a second. */
  protected documentId?: string;

  setPageCanLeave(canLeave: boolean): void {
    this.pageCanLeave.emit(canLeave);
  }

  setDocumentId(request: unknown): void {
    if (this.documentId && typeof request === 'object' && request) Object.assign(request, { id: this.documentId });
  }

  ngOnDestroy(): void {
    this.stop$.next();
    this.stop$.complete();
  }
}
