import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { NothingHereComponent } from '@app/shared/components/nothing-here/nothing-here.component';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { InvoicesService } from '../invoices.service';
import type { PayerDocument } from '../invoices.types';
import { InvoicesDocsGroupComponent } from './docs-group.component';
import { SearchingComponent } from '../shared/searching.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/invoices/documents': undefined;
  }
}

/** The documents by which the customer's charges are found. */
@Component({
  selector: 'page-invoices-documents',
  imports: [ButtonBlockComponent, InvoicesDocsGroupComponent, NothingHereComponent, PageComponent, SearchingComponent],
  template: `
    <app-page backBtn noScroll title="Документы" [iconBtns]="['add']" (iconClicked)="openNewDocs()">
      @if (groups(); as groups) {
        <app-button-block
          height100
          footerShadow
          [buttonText]="groups.length ? 'Проверить' : 'Добавить документ'"
          (buttonClicked)="groups.length ? check() : openNewDocs()"
        >
          <div class="groups">
            @for (group of groups; track group.name) {
              <app-invoices-docs-group [group]="group" (selectDoc)="onDocumentSelect($event)" />
            } @empty {
              <app-nothing-here icon="nalog">Нет документов</app-nothing-here>
            }
          </div>
        </app-button-block>
      } @else {
        <app-searching text="Поиск документов..." [failed]="failed()" (again)="search()" />
      }
    </app-page>
  `,
  styleUrl: './groups.css',
})
export class InvoicesDocumentsPage extends BasePage {
  readonly #invoices = inject(InvoicesService);
  readonly #navigation = inject(NavigationService);

  readonly #docs = toSignal(this.#invoices.docs$);
  readonly #types = toSignal(this.#invoices.docTypes$);
  /** The types bring the masks of the numbers. */
  protected readonly groups = computed(() => {
    const docs = this.#docs();
    return docs && this.#types() && this.#invoices.getGroupedDocs(docs);
  });
  protected readonly failed = computed(() => this.#invoices.docsFailed() || this.#invoices.docTypesFailed());

  constructor() {
    super();
    this.search();
  }

  protected search(): void {
    this.#invoices.searchDocs();
  }

  protected openNewDocs(): void {
    void this.#navigation.forward('invoices/new-document');
  }

  protected onDocumentSelect(document: PayerDocument): void {
    void this.#navigation.forward('invoices/document', { document, mode: 'edit' });
  }

  /** Searches for charges, and shows them. Their list has two addresses. */
  protected async check(): Promise<void> {
    this.#invoices.searchInvoices(true);
    if (await this.#navigation.backTo('payment/invoices')) return;
    await this.#navigation.backTo('invoices', 'payments');
  }
}
