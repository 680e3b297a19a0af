import { Component, computed, inject, input, signal } from '@angular/core';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import type { ApiErrorBody } from '@app/core/api/api.types';
import { UserDataService } from '@app/core/customer/user-data.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { PlainAddress } from '@app/core/navigation/page-states';
import { untilLeft } from '@app/core/navigation/until-left';
import { okCyrillic, okCyrillicSmall } from '@app/core/utils/button-texts';
import { emailValidator } from '@app/core/utils/text';
import { DocumentService } from '@app/documents/document.service';
import type { DocumentAction, RepeatRecord } from '@app/documents/documents.types';
import { TemplatesService } from '@app/documents/templates.service';
import type { TemplateCreatedState } from '@app/documents/templates.types';
import { ProductsService } from '@app/accounts/products.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import type { AlertValues } from '@app/core/alerts/alerts.types';
import { ModalsService } from '@app/core/alerts/modals.service';
import type { InfoListItem } from '@app/shared/components/info-list/info-list.types';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { oneAtATime } from '@app/core/loader/one-at-a-time';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { BaseDocumentComponent } from '../base-document.component';
import { favouriteKind, proposedTemplateName } from '../favourite-kinds';
import { printForm } from '../print-form';
import { TransactionDetailsComponent } from '../transaction-details/transaction-details.component';

interface Item {
  action: DocumentAction;
  icon: string;
  caption: string;
  done?: boolean;
  tap: () => unknown;
}

/** What can be done with a finished document. */
@Component({
  selector: 'app-document-actions',
  imports: [SvgIconComponent],
  template: `
    @for (item of items(); track item.action) {
      <button type="button" [attr.aria-disabled]="item.done" [class.done]="item.done" (click)="item.tap()">
        <span class="icon">
          <app-svg-icon [icon]="item.icon" />
          @if (item.done) {
            <span class="badge"><app-svg-icon icon="check" /></span>
          }
        </span>
        {{ item.caption }}
      </button>
    }
  `,
  styleUrl: './document-actions.component.css',
  host: { '[class.in-window]': 'modal()' },
})
export class DocumentActionsComponent extends BaseDocumentComponent {
  readonly #alerts = inject(AlertsService);
  readonly #documents = inject(DocumentService);
  readonly #loader = inject(LoaderControlService);
  readonly #modals = inject(ModalsService);
  readonly #navigation = inject(NavigationService);
  readonly #products = inject(ProductsService);
  readonly #templates = inject(TemplatesService);
  readonly #userData = inject(UserDataService);
  readonly #modalController = inject(ModalController);
  readonly #here = untilLeft();
  readonly #print = printForm({ loader: false, button: okCyrillicSmall });

  readonly id = input<string>();
  readonly sendEmailButtonText = input('Отправить');
  readonly allowedActions = input<readonly DocumentAction[]>([]);
  readonly details = input<readonly InfoListItem[]>();
  readonly repeat = input<RepeatRecord>();
  /** The row stands in a modal window. */
  readonly modal = input(false);
  readonly successRedirectForAddToFavorites = input<PlainAddress>();

  protected readonly templateIsSaved = signal(false);
  protected readonly mailIsSent = signal(false);

  protected readonly items = computed(() => {
    const [saved, sent, details] = [this.templateIsSaved(), this.mailIsSent(), this.details()];
    const all: Item[] = [
      { action: 'details', icon: 'description', caption: 'Детали', tap: () => this.showDetails(details ?? []) },
      {
        action: 'favorites',
        icon: 'star',
        caption: saved ? 'В избранном' : 'В избранное',
        done: saved,
        tap: () => this.addToFavorites(),
      },
      {
        action: 'send',
        icon: 'email',
        caption: sent ? 'Отправлен' : this.sendEmailButtonText(),
        done: sent,
        tap: () => this.sendEmail(),
      },
      { action: 'save', icon: 'file-download', caption: 'Сохранить', tap: () => this.save() },
      { action: 'print', icon: 'print', caption: 'Распечатать', tap: () => this.save() },
      { action: 'replay', icon: 'replay', caption: 'Повторить', tap: () => this.repeatDoc() },
      { action: 'return', icon: 'replay', caption: 'Повторить', tap: () => this.return() },
    ];
    return all.filter(({ action }) => this.allowAction(action) && (action !== 'details' || details));
  });

  /** A second tap on "ОК" may come before the prompt has closed. */
  readonly #alone = oneAtATime(<T>(work: () => Promise<T>) => work());

  allowAction(name: DocumentAction): boolean {
    return this.allowedActions().includes(name);
  }

  async addToFavorites(): Promise<void> {
    if (this.templateIsSaved() || !this.id()) return;
    const value = this.getInitialFavoriteName();
    await this.#ask({
      header: 'Сохранить в избранное',
      subHeader: 'Введите название',
      input: { name: 'name', placeholder: 'Название шаблона', value, attributes: { maxlength: 50 } },
      accepts: ({ name = '' }) => !!name.trim(),
      done: ({ name = '' }) => this.addToFavoritesRequest({ name }),
    });
  }

  async addToFavoritesRequest({ name }: { name: string }): Promise<void> {
    const answer = await this.#order(() => this.#templates.createTemplateById(this.id() ?? '', name));
    if (!answer) return;
    this.templateIsSaved.set(true);
    this.#templates.refreshTemplates().catch(() => undefined);
    this.setPageCanLeave(true);
    if (this.modal()) await this.#modalController.dismiss();
    const state: TemplateCreatedState = {
      id: answer.id,
      templateName: name,
      continue: this.successRedirectForAddToFavorites() || 'payments',
      docType: this.repeat()?.docType,
    };
    await this.#navigation.forward('favourites/created', state);
  }

  getInitialFavoriteName(): string {
    return proposedTemplateName(this.repeat() ?? {}, {
      isOwnInn: (inn) => this.#userData.checkClientInfoInn(inn),
      productType: (id) => this.#products.getProductTypeById(id),
      productName: (id) => this.#products.getProductInfoById(id),
    });
  }

  async sendEmail(): Promise<void> {
    if (this.mailIsSent()) return;
    await this.#ask({
      header: 'Отправить на почту',
      subHeader: 'Введите email',
      input: { name: 'email', type: 'email', placeholder: '', attributes: { 'aria-label': 'Email' } },
      accepts: ({ email = '' }) => !!email.trim() && emailValidator(email),
      done: ({ email = '' }) => this.sendEmailRequest({ email }),
    });
  }

  async sendEmailRequest({ email }: { email: string }): Promise<void> {
    const body = { documentId: this.id() ?? '', address: email, format: 'pdf' } as const;
    if (await this.#order(() => this.#documents.sendByEmail(body))) this.mailIsSent.set(true);
  }

  save(): Promise<void> {
    return this.#print(this.id() ?? '', 'statement.pdf');
  }

  /** Opens the document's form, filled with its values. */
  async repeatDoc(): Promise<void> {
    const { docType, docModel = {} } = this.repeat() ?? {};
    if (!docType) return;
    await this.#alone(async () => {
      const kind = favouriteKind(docType);
      if (kind) this.setPageCanLeave(true);
      if (this.modal()) await this.#modalController.dismiss();
      if (kind) await this.#navigation.forward(kind.repeatRoute ?? kind.route, formStateOf(docType, docModel));
    });
  }

  /** Returns to the form from which the document was sent, with its values still there. */
  async return(): Promise<void> {
    this.repeat()?.again?.();
    this.setPageCanLeave(true);
    await this.#navigation.back();
  }

  async showDetails(details: readonly InfoListItem[]): Promise<void> {
    await this.#modals.showModal(TransactionDetailsComponent, { details });
  }

  async errorHandler(error: unknown): Promise<void> {
    await this.#alerts.showFailure(error, okCyrillicSmall);
  }

  async #ask(question: {
    header: string;
    subHeader: string;
    input: object;
    accepts: (values: AlertValues) => boolean;
    done: (values: AlertValues) => Promise<void>;
  }): Promise<void> {
    const { header, subHeader, input, accepts, done } = question;
    await this.#alerts.showAlert({
      header,
      subHeader,
      cssClass: 'inverted-accent',
      inputs: [input],
      buttons: [
        { text: 'Отмена', role: 'cancel' },
        {
          text: okCyrillic,
          handler: (values: AlertValues) => {
            if (!accepts(values)) return false;
            void done(values);
            return true;
          },
        },
      ],
    });
  }

  /** The answer, or nothing when the bank refused, which an alert has told the customer. */
  #order<T extends object>(request: () => Promise<T | null>): Promise<T | undefined> {
    return this.#alone(async () => {
      try {
        const answer = await this.#here(this.#loader.during(request()));
        if ((answer as ApiErrorBody | null)?.errorText) throw answer;
        // An answer without a body comes as the empty text.
        return answer || ({} as T);
      } catch (error) {
        await this.errorHandler(error);
        return undefined;
      }
    });
  }
}

function formStateOf(
  docType: string,
  docModel: Record<string, unknown>,
): { template: Record<string, unknown>; type?: 'current' } {
  if (docType === 'doc_service') {
    const { id, serviceName, serviceId, accId, amount, number, additionalData } = docModel;
    return { template: { serviceName, serviceId, id, accId, amount, number, additionalData } };
  }
  // An id in the values of a transfer would make the bank rewrite a template in place of paying.
  const template = { ...docModel };
  delete template['id'];
  // A new payment needs a new consent to the bank's rules.
  delete template['agreeRules'];
  return docType === 'doc_pay_selffree' ? { template, type: 'current' } : { template };
}
