import { afterNextRender, Component, computed, DestroyRef, ElementRef, inject, Injector, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ConfirmService } from '@app/core/confirm/confirm.service';
import { ScreenLoading, withoutOverlays } from '@app/core/loader/screen-loading';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { okCyrillic } from '@app/core/utils/button-texts';
import { failureText, isAnswer } from '@app/core/utils/errors';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import type { OrderFailure } from '@app/documents/shared/document-flow.types';
import { outcomeSeen } from '@app/documents/shared/tells-outcome';
import { UnansweredOrders } from '@app/documents/shared/unanswered-orders';
import type { FilesFailure } from '@app/documents/shared/send-files';
import { DynamicFormService } from '@app/dynamic-forms/dynamic-form.service';
import { ModalPaymentService } from '@app/dynamic-forms/modal-payment.service';
import { DynamicFormComponent } from '@app/dynamic-forms/shared/dynamic-form.component';
import { MobileApplicationType, provideDynamicForms } from '@app/dynamic-forms/shared/form-settings';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ModalsService } from '@app/core/alerts/modals.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { oneAtATime } from '@app/core/loader/one-at-a-time';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { askToLeave } from '@app/shared/components/page/ask-to-leave';
import { PageComponent } from '@app/shared/components/page/page.component';
import { DcService } from '../dc.service';
import type { DcDocument, DcDocumentRequest, DcFormState, DcRecalcResult } from '../dc.types';
import { OpenDocument, type OpenGroup } from './open-document';
import { Recalculation } from './recalculation';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/references/document': DcFormState;
  }
}

const notCreated = 'Ошибка создания документа!';
const lostText = 'Если выйти, введённые данные не сохранятся.';

/** A reference or application to fill in. The bank describes its fields, and what follows from the entries. */
@Component({
  selector: 'app-ref-document',
  imports: [ButtonBlockComponent, DynamicFormComponent, LoadAgainComponent, LoaderComponent, PageComponent],
  providers: provideDynamicForms({ type: MobileApplicationType }),
  templateUrl: './ref-document.component.html',
  styleUrl: './ref-document.component.css',
})
export class RefDocumentComponent {
  readonly #alerts = inject(AlertsService);
  readonly #confirm = inject(ConfirmService);
  readonly #dfs = inject(DynamicFormService);
  readonly #flow = new DocumentFlow();
  readonly #unanswered = inject(UnansweredOrders);
  readonly #here = untilLeft();
  readonly #host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  readonly #injector = inject(Injector);
  readonly #loader = inject(LoaderControlService);
  readonly #modals = inject(ModalsService);
  readonly #mps = inject(ModalPaymentService);
  readonly #navigation = inject(NavigationService);
  readonly #seen = outcomeSeen();
  readonly #service = inject(DcService);
  readonly #state = this.#navigation.state<'payment/references/document'>();

  protected readonly title = signal('');
  protected readonly document = signal<OpenDocument | undefined>(undefined);
  protected readonly loading = new ScreenLoading(
    () => {
      const { docId, kind = '' } = this.#state ?? {};
      return docId ? this.#service.getDcDocById(docId) : this.#service.getDocByTemplate(kind);
    },
    { ...withoutOverlays, show: (document) => this.#initializeDocument(document) },
  );

  readonly #forms = computed(() => this.document()?.forms() ?? []);
  #recalculation?: Recalculation;
  /** A file whose answer was lost may have arrived. Each such loss counts as a change: the document is replaced. */
  #lostUploads = 0;

  constructor() {
    this.#publish();
    // The next form may open while this one is still going.
    const isOwn = (): boolean => this.#mps.forms() === this.#forms();
    this.#mps.reCalc$.pipe(takeUntilDestroyed()).subscribe((wanted) => {
      if (wanted && isOwn()) this.#recalculation?.request();
    });
    inject(DestroyRef).onDestroy(() => {
      if (isOwn()) this.#mps.forms.set([]);
    });
  }

  protected addMore(group: OpenGroup): void {
    this.document()?.addMore(group);
    this.#publish();
    this.#recalculation?.request();
  }

  protected removeForm(group: OpenGroup): void {
    this.document()?.removeForm(group);
    this.#publish();
    this.#recalculation?.request();
  }

  protected readonly leave = async (): Promise<void> => {
    // Sent: the list opens by itself.
    if (this.#flow.hasOrdered()) return;
    const isFilled = this.#forms().some(({ formGroup }) => formGroup.dirty);
    const text = `${this.#flow.mayBeDone() ? 'Возможно, заявка не отправлена' : 'Заявка ещё не отправлена'}. ${lostText}`;
    if (!isFilled || (await askToLeave(this.#alerts, text))) await this.#navigation.leave();
  };

  protected readonly submit = oneAtATime(async () => {
    const document = this.document();
    if (!document) return;
    try {
      const changedField = document.watchShown();
      // A switch may still bring further fields.
      await this.#here(this.#mps.due);
      let refusal: unknown;
      const settled = this.#recalculation!.settled().catch((error: unknown) => {
        if (!isAnswer(error)) throw error;
        refusal = error;
        return true;
      });
      if (!(await this.#here(settled))) return;
      // With the bank's answer a field may choose its first entry by itself.
      await this.#here(this.#drawn());
      if (!document.validate()) return await this.#showInvalid();
      if (refusal && document.hasWorkedOut() && !(await this.#ordersUnsettled(failureText(refusal)))) return;
      // The customer must not sign a price, or any other value, that the page did not show when he tapped.
      const changed = changedField();
      if (changed) this.#bringIntoView(() => changed.config.nativeElement);
      else await this.#send(document);
    } catch (error) {
      await this.#alerts.showFailure(error);
    }
  });

  /** The bank refuses to recalculate the form, but may take the order as it stands: the customer decides. */
  async #ordersUnsettled(refusal: string): Promise<boolean> {
    const { role } = await this.#here(
      this.#alerts.ask({
        header: 'Внимание!',
        message: `${refusal}\n\nСтоимость и другие данные, которые рассчитывает банк, могут отличаться от показанных.`,
        buttons: [
          { text: 'Отмена', role: 'cancel' },
          { text: 'Создать', role: 'order' },
        ],
      }),
    );
    return role === 'order';
  }

  #drawn(): Promise<void> {
    return new Promise((resolve) => afterNextRender(() => resolve(), { injector: this.#injector }));
  }

  /** In a long form the first wrong field may be far out of sight. */
  #showInvalid(): Promise<void> {
    this.#bringIntoView(() => this.#host.querySelector('.invalid'));
    return this.#showErrorAlert(notCreated, 'Проверьте правильность заполнения полей');
  }

  #bringIntoView(field: () => Element | null | undefined): void {
    afterNextRender(() => field()?.scrollIntoView({ block: 'center' }), { injector: this.#injector });
  }

  #initializeDocument(delivered: DcDocument): void {
    const document = new OpenDocument(delivered, this.#service, this.#dfs);
    if (!document.forms().length) throw delivered;
    this.title.set(delivered.title ?? '');
    this.document.set(document);
    // An earlier document may come with the price, the name and the passport of then.
    const isOld = !!this.#state?.docId && document.hasWorkedOut();
    this.#recalculation = new Recalculation(
      document,
      (request) => this.#reCalc(request),
      (problem) => this.#showErrorAlert(problem),
      isOld,
    );
    this.#publish();
    if (isOld) this.#recalculation.request();
  }

  #publish(): void {
    this.#mps.forms.set(this.#forms());
  }

  #reCalc(request: DcDocumentRequest): Promise<DcRecalcResult | null> {
    const answer = this.#loader.during(this.#service.getDocReCalc(request));
    this.#loader.startLoaderTimer();
    return this.#here(answer);
  }

  async #send(document: OpenDocument): Promise<void> {
    const { request, uploads } = document.order();
    const { action, docId } = this.#state ?? {};
    const confirmed = await this.#flow.run({
      request: [request, uploads, this.#lostUploads],
      edits: true,
      pays: { title: this.title() || 'Заявка' },
      create: async (earlier) => {
        const isChanged = action === 'update' && !!docId && !(await this.#unanswered.isSpent(docId));
        const id = earlier?.id ?? (isChanged ? docId : undefined);
        return this.#service.createDoc({ ...request, ...(id && { id }) });
      },
      prepare: ({ id }, change) => this.#service.attachDocFiles(id, uploads, change !== 'same'),
      // Unlike all other documents, a reference is signed in the module that keeps it.
      confirmBy: ({ id, docType, docModule }, options) =>
        this.#confirm.confirmDocument(id, docType, options, docModule),
      cancelled: () => {
        if (!this.#flow.mayBeDone()) void this.#loader.showToast(notCreated);
      },
      tell: (failure) => this.#tell(failure),
    });
    if (!confirmed) return;
    void this.#loader.showToast('Документ создан!', 3000, 'success');
    const back = { animated: true, animationDirection: 'back' } as const;
    // The list opens anew: when it can't be loaded now, the one from before would lack this document.
    const isOpen = await this.#navigation.root('payment/references', {}, back).catch(() => false);
    // Without products it may be closed to him, but nothing here may look as if it were still to be sent.
    if (!isOpen) await this.#navigation.root('home', undefined, back);
    void this.#seen(confirmed.id);
  }

  async #tell({ error, text, step, perhapsDone }: OrderFailure): Promise<void> {
    if (perhapsDone) return this.#alerts.showErrorAlert(text);
    if (step === 'confirm') return this.#loader.showToast(failureText(error, notCreated));
    const { texts = [text], isUnclear } = (error ?? {}) as Partial<FilesFailure>;
    if (isUnclear) this.#lostUploads++;
    // An alert replaces the one before: each file's waits for its turn.
    for (const one of texts) {
      await this.#showErrorAlert(one);
      if (!(await this.#alerts.closed())) return;
    }
  }

  /** Also closes the step editor, so that the customer sees what the alert is about. */
  async #showErrorAlert(header: string, subHeader = ''): Promise<void> {
    await this.#alerts.showAlert({ header, subHeader, buttons: [okCyrillic] });
    void this.#modals.closeModals();
  }
}
