import { Component, computed, effect, inject, input, signal, untracked, viewChildren } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { AuthService } from '@app/core/auth/auth.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { folded } from '@app/core/utils/text';
import { TemplatesService } from '@app/documents/templates.service';
import type { PaymentTemplate } from '@app/documents/templates.types';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { ListEndComponent } from '@app/shared/components/list-end/list-end.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { NothingHereComponent } from '@app/shared/components/nothing-here/nothing-here.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { TemplateActions } from '../template-actions';
import { TemplatesListItemComponent } from './templates-list-item.component';

/** All favourites, page by page. A row slides open for what else can be done with it. */
@Component({
  selector: 'app-templates-list',
  imports: [
    ButtonComponent,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    ListEndComponent,
    LoadAgainComponent,
    LoaderComponent,
    NothingHereComponent,
    SvgIconComponent,
    TemplatesListItemComponent,
  ],
  templateUrl: './templates-list.component.html',
  styleUrls: ['./by-key.css', './templates-list.component.css'],
})
export class TemplatesListComponent {
  readonly #auth = inject(AuthService);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #service = inject(TemplatesService);
  readonly #actions = new TemplateActions((request) => this.#here(this.#loader.during(request)));

  /** What is searched for in the names. */
  readonly search = input('');

  protected readonly rows = viewChildren(IonItemSliding);
  readonly #pages = signal(1);
  protected readonly failed = signal(false);
  protected readonly templates = toSignal(this.#service.templates$);
  /** The rows shown. A search shows only its first page. */
  protected readonly shown = computed(() => {
    const text = folded(this.search());
    const found = (this.templates() ?? []).filter(({ name }) => folded(name).includes(text));
    return found.slice(0, this.#service.pageSize * (text ? 1 : this.#pages()));
  });
  protected readonly hasMore = computed(
    () => !this.search().trim() && this.shown().length < (this.templates()?.length ?? 0),
  );

  constructor() {
    effect(() => {
      // A new list may move the rows: none stays slid open under the customer's finger.
      if (this.templates()) for (const row of untracked(this.rows)) void row.close();
      else untracked(() => void this.load());
    });
  }

  /** Loads only while signed in: after a sign-out the list would be kept for the next customer. */
  protected async load(): Promise<void> {
    if (!this.#auth.checkUserLogon()) return;
    this.failed.set(false);
    await this.#service.loadTemplates().catch(() => this.failed.set(true));
  }

  protected loadMoreTemplates(): void {
    this.#pages.update((pages) => pages + 1);
  }

  protected goMakePayment(template: PaymentTemplate): void {
    if (template.status === 'error') this.#actions.showPlanError(template);
    else void this.#service.goMakePaymentOnTemplate(template);
  }

  protected selectOption(option: 'edit' | 'delete', template: PaymentTemplate, row: IonItemSliding): void {
    void row.close();
    if (option === 'delete') this.#actions.askToDelete(template.id);
    else this.editTemplate(template);
  }

  protected editTemplate(template: PaymentTemplate): void {
    if (template.status === 'error') this.#actions.showPlanError(template);
    else void this.#navigation.forward('favourites/edit', { id: template.id });
  }

  protected goPayments(): void {
    void this.#navigation.root('payments', undefined, { animated: true });
  }
}
