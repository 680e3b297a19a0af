import { Component, inject, signal } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { controlSignals } from '@app/core/forms/control-signals';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { conformToMask, createRegexpFromMask, type InputMask } from '@app/core/utils/masks';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { FormInputComponent } from '@app/shared/components/form-input/form-input.component';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { InvoicesDocumentState } from '../gis.types';
import { InvoicesService } from '../invoices.service';
import { SearchingComponent } from '../shared/searching.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/invoices/document': InvoicesDocumentState;
  }
}

/** The number of one document, which is added or changed. */
@Component({
  selector: 'page-invoices-document',
  imports: [ButtonBlockComponent, FormInputComponent, PageComponent, ReactiveFormsModule, SearchingComponent],
  template: `
    <app-page
      backBtn
      noScroll
      [title]="mode === 'create' ? 'Добавить документ' : 'Редактирование'"
      [iconBtns]="mode === 'edit' ? ['delete'] : []"
      (iconClicked)="onDeleteClick()"
    >
      @if (isWorking()) {
        <app-searching text="Сохранение документа..." />
      } @else if (document) {
        <app-button-block height100 buttonText="Сохранить" [buttonDisabled]="!valid()" (buttonClicked)="save()">
          <div class="form">
            <p>Название документа</p>
            <h3>{{ document.name }}</h3>
            <app-form-input
              label="Номер документа"
              [formControl]="docNumber"
              [TextMask]="mask"
              [numericMode]="isNumeric(mask?.mask)"
            />
          </div>
        </app-button-block>
      }
    </app-page>
  `,
  styles: `
    .form {
      padding: 24px 16px;
    }
    p {
      margin: 0;
      color: var(--app-ink-2);
      font: var(--app-type-note);
    }
    h3 {
      margin: 2px 0 16px;
      font: var(--app-type-section);
      overflow-wrap: anywhere;
    }
  `,
})
export class InvoicesDocumentPage extends BasePage {
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #invoices = inject(InvoicesService);
  readonly #navigation = inject(NavigationService);

  readonly #state = this.#navigation.state<'payment/invoices/document'>();
  protected readonly document = this.#state?.document;
  protected readonly mode = this.#state?.mode;
  /** The saved document that is being edited; undefined when a new one is added. */
  readonly #saved = this.#state?.mode === 'edit' ? this.#state.document : undefined;

  protected readonly mask = this.document?.mask && { mask: this.document.mask };
  protected readonly docNumber = new FormControl('', { nonNullable: true, validators: Validators.required });
  protected readonly valid = controlSignals(this.docNumber).valid;
  /** The document is being saved or deleted. */
  protected readonly isWorking = signal(false);
  protected readonly isNumeric = isNumeric;

  constructor() {
    super();
    const { mask } = this.mask ?? {};
    if (typeof mask === 'object') this.docNumber.addValidators(Validators.pattern(createRegexpFromMask(mask)));
    const number = this.#saved?.docNumber ?? '';
    this.docNumber.setValue(mask ? conformToMask(number, mask) : number);
  }

  protected async save(): Promise<void> {
    const { payerId, identityDocType } = this.document!;
    const docs = [{ id: this.#saved?.id, identityDocType, docNumber: this.docNumber.value }];
    const isSaved = await this.#work(async () => {
      // The payer's id may be missing: the types are offered also when the request for the payer has failed.
      const id = payerId ?? (await this.#invoices.getPayerId());
      await this.#invoices.sendInvoicesDoc({ id, autoRequest: 'true', docs });
    });
    if (isSaved) await this.#navigation.backTo('invoices/documents', 'payments');
  }

  async onDeleteClick(): Promise<void> {
    const { role } = await this.#alerts.ask({
      header: 'Вы уверены, что хотите удалить документ?',
      buttons: [
        { text: 'Отмена', role: 'cancel' },
        { text: 'Удалить', role: 'destructive' },
      ],
    });
    if (role === 'destructive') await this.deleteDoc();
  }

  async deleteDoc(): Promise<void> {
    const isDeleted = await this.#work(() => this.#invoices.deleteInvoicesDoc(this.#saved!.id!));
    if (isDeleted) await this.#navigation.back();
  }

  /**
   * Sends the change and searches anew, since other documents find other charges. Also after a failure: the bank may have
   * made the change all the same.
   */
  async #work(send: () => Promise<void>): Promise<boolean> {
    if (this.isWorking()) return false;
    this.isWorking.set(true);
    const sending = send().finally(() => this.#invoices.searchInvoices(true, true));
    try {
      await this.#here(sending);
      return true;
    } catch (error) {
      this.isWorking.set(false);
      await this.#alerts.showFailure(error);
      return false;
    }
  }
}

/** Only digits can be typed. */
const isNumeric = (mask: InputMask | undefined): boolean =>
  typeof mask === 'object' &&
  mask.every((place) => typeof place === 'string' || /^\[?(\\d|[\d-])+\]?$/.test(place.source));
