import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { okLatin } from '@app/core/utils/button-texts';
import { dayText } from '@app/core/utils/dates';
import { failureText } from '@app/core/utils/errors';
import { getArray } from '@app/core/utils/values';
import { isSilent } from '@app/core/api/silent-errors';
import { DocumentService } from '@app/documents/document.service';
import { files } from '@app/platform/files';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { PageComponent } from '@app/shared/components/page/page.component';
import { CapitalizePipe } from '@app/shared/pipes/capitalize.pipe';
import { DcService } from '../dc.service';
import type { DcAction, DcListItem } from '../dc.types';
import { ActionListComponent, type ActionListItem } from './action-list.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/references/actions': { readonly item: DcListItem };
  }
}

const actions: readonly ActionListItem<DcAction>[] = [
  { name: 'copy', title: 'Создать копию', icon: 'additional-card' },
  { name: 'update', title: 'Редактировать', icon: 'edit' },
  { name: 'delete', title: 'Удалить', icon: 'delete', danger: true },
];

/** One reference or application, and what the bank lets the customer do with it. */
@Component({
  selector: 'app-ref-actions',
  imports: [ActionListComponent, CapitalizePipe, PageComponent],
  template: `
    <app-page title="Справки и заявки" backBtn [iconBtns]="['save']" (iconClicked)="onRightIconClick()">
      @if (item) {
        <section>
          <small>Документ {{ item.docNumber }}</small>
          <h2>{{ item.title }}</h2>
          @if (item.statusCaption) {
            <span class="status">{{ item.statusCaption | capitalize }}</span>
          }
          @if (date) {
            <small>от {{ date }}</small>
          }
        </section>
        <action-list [items]="parsedActions" (actionClicked)="actionClick($event)" />
      }
    </app-page>
  `,
  styles: `
    section {
      display: grid;
      gap: 8px;
      justify-items: start;
      margin: 0 16px 8px;
      padding: 24px 0 20px;
      border-bottom: 1px solid var(--app-line);
    }
    h2 {
      margin: 0;
      font: var(--app-type-headline);
      overflow-wrap: anywhere;
      text-wrap: balance;
    }
    small {
      color: var(--app-ink-2);
      font: var(--app-type-note);
    }
    /* a neutral colour: the status may be a refusal as well */
    .status {
      padding: 3px 10px;
      border-radius: var(--app-radius-pill);
      background: var(--app-mist);
      box-shadow: inset 0 0 0 1px var(--app-line);
      font: var(--app-type-note);
    }
  `,
})
export class RefActionsComponent {
  readonly #alerts = inject(AlertsService);
  readonly #documents = inject(DocumentService);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #service = inject(DcService);

  protected readonly item = this.#navigation.state<'payment/references/actions'>()?.item;
  protected readonly date = dayText(this.item?.docDate);
  protected readonly parsedActions = actions.filter(({ name }) => getArray(this.item?.actions).includes(name));

  protected async actionClick(action: DcAction): Promise<void> {
    if (action === 'delete') await this.#deleteDocument(this.item!);
    else await this.#updateOrCopyDocument(this.item!, action);
  }

  /** The print form. */
  protected async onRightIconClick(): Promise<void> {
    if (!this.item) return;
    try {
      const pdf = await this.#here(this.#loader.during(this.#documents.getDocPdf(this.item.id)));
      await this.#show(pdf);
    } catch (error) {
      await this.#handleError(error);
    }
  }

  async #show(pdf: Blob): Promise<void> {
    let address: string;
    try {
      address = await this.#here(this.#loader.during(files.write(`operation_${Date.now()}.pdf`, pdf, 'data')));
    } catch {
      await this.#alerts.showAlert({ header: 'Ошибка при загрузке документа', buttons: [okLatin] });
      return;
    }
    await files.open(address).catch((error: unknown) => console.debug('Nobody shows a PDF', error));
  }

  async #updateOrCopyDocument({ kind, id: docId }: DcListItem, action: Exclude<DcAction, 'delete'>): Promise<void> {
    await this.#navigation.forward('references/document', { kind, docId, action });
  }

  async #deleteDocument({ id, title }: DcListItem): Promise<void> {
    // A step back in the middle would load a list that still holds the document.
    const release = this.#navigation.stay();
    try {
      await this.#here(this.#loader.during(this.#service.deleteDocument(id).finally(release)));
    } catch (error) {
      await this.#handleError(error);
      return;
    }
    await this.#alerts.showAlert({ header: 'Документ удален', message: title, buttons: [okLatin] });
    if (await this.#alerts.closed()) await this.#navigation.back();
  }

  async #handleError(error: unknown): Promise<void> {
    if (isSilent(error)) return;
    await this.#alerts.showAlert({ header: 'Ошибка', message: failureText(error), buttons: [okLatin] });
  }
}
