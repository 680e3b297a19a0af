import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { NothingHereComponent } from '@app/shared/components/nothing-here/nothing-here.component';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { InvoicesService } from '../invoices.service';
import type { IdentityDocType } from '../invoices.types';
import { SearchingComponent } from '../shared/searching.component';
import { InvoicesDocsGroupComponent } from './docs-group.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/invoices/new-document': undefined;
  }
}

/** The types of documents that can be added. */
@Component({
  selector: 'page-invoices-new-document',
  imports: [InvoicesDocsGroupComponent, NothingHereComponent, PageComponent, SearchingComponent],
  template: `
    <app-page backBtn title="Добавить документ">
      @if (groups(); as groups) {
        <div class="groups">
          @for (group of groups; track group.name) {
            <app-invoices-docs-group [group]="group" (selectDoc)="onDocTypeSelect($event)" />
          } @empty {
            <app-nothing-here icon="nalog">Нет документов</app-nothing-here>
          }
        </div>
      } @else {
        <app-searching text="Поиск документов..." [failed]="failed()" (again)="search()" />
      }
    </app-page>
  `,
  styleUrl: './groups.css',
})
export class InvoicesNewDocumentPage extends BasePage {
  readonly #invoices = inject(InvoicesService);
  readonly #navigation = inject(NavigationService);

  readonly #types = toSignal(this.#invoices.docTypes$);
  protected readonly groups = computed(() => {
    const types = this.#types();
    return types && this.#invoices.getGroupedDocs(types);
  });
  protected readonly failed = this.#invoices.docTypesFailed;

  constructor() {
    super();
    this.search();
  }

  protected search(): void {
    this.#invoices.searchDocTypes();
  }

  protected onDocTypeSelect(document: IdentityDocType): void {
    void this.#navigation.forward('invoices/document', { document, mode: 'create' });
  }
}
