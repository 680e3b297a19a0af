import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { isSilent } from '@app/core/api/silent-errors';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { okCyrillic } from '@app/core/utils/button-texts';
import { getArray } from '@app/core/utils/values';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import type { OrderFailure } from '@app/documents/shared/document-flow.types';
import { type FilesFailure, sendFiles } from '@app/documents/shared/send-files';
import { DynamicFormService } from '@app/dynamic-forms/dynamic-form.service';
import type { FieldGroup } from '@app/dynamic-forms/field-config.types';
import { ModalPaymentService } from '@app/dynamic-forms/modal-payment.service';
import { DynamicFormComponent } from '@app/dynamic-forms/shared/dynamic-form.component';
import { MobileApplicationType, provideDynamicForms } from '@app/dynamic-forms/shared/form-settings';
import { AlertsService } from '@app/shared/components/alerts/alerts.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderControlService } from '@app/shared/components/loader/loader-control.service';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { PageComponent } from '@app/shared/components/page/page.component';
import { DcService } from '../../dc.service';
import type { DcDocument, DcDocumentRequest, DcField, DcFieldGroup, DcFormState, DcRecalcResult } from '../../dc.types';
import { createFormConfig, itemsFor, sortedFields } from './form-config';
import { attachmentsOf, parseFields } from './form-values';

/** A block on the page, with what the bank said of it. */
interface OpenGroup extends FieldGroup {
  readonly told: DcFieldGroup;
  readonly fields: readonly DcField[];
}

const notCreated = 'Ошибка создания документа!';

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
  readonly #flow = new DocumentFlow();
  readonly #forms = inject(DynamicFormService);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #mps = inject(ModalPaymentService);
  readonly #navigation = inject(NavigationService);
  readonly #service = inject(DcService);
  readonly #state = this.#navigation.state<DcFormState>() ?? {};

  protected readonly title = signal(this.#state.title ?? '');
  protected readonly forms = signal<readonly OpenGroup[]>([]);
  protected readonly failed = signal(false);
  protected readonly ready = computed(() => this.forms().length > 0);

  #templateId = '';
  /** The values that the bank was last asked about. */
  #lastChecking?: string;
  #recalculation: Promise<void> = Promise.resolve();
  #latest?: object;

  constructor() {
    this.#mps.forms.set([]);
    this.#mps.reCalc$.pipe(takeUntilDestroyed()).subscribe((wanted) => {
      if (wanted) this.#recalculation = this.#reCalc();
    });
    void this.load();
  }

  protected async load(): Promise<void> {
    const { docId, kind = '' } = this.#state;
    this.failed.set(false);
    try {
      const document = docId ? this.#service.getDcDocById(docId) : this.#service.getDocByTemplate(kind);
      this.#initializeDocument(await this.#here(document));
    } catch {
      this.failed.set(true);
    }
  }

  /** Under the last copy of a block, as long as there may be more. */
  protected addMoreDisplay({ name, index }: OpenGroup): boolean {
    const copies = this.forms().filter((group) => group.name === name);
    const limit = copies.find((group) => !group.index)?.told.maxCount || Infinity;
    return copies.length < limit && index === Math.max(...copies.map((group) => group.index));
  }

  protected addMore(group: OpenGroup): void {
    const groups = this.forms();
    const last = groups.findLastIndex(({ name }) => name === group.name);
    const copy = this.#open(group.told, groups[last].index + 1, true);
    this.#publish(groups.toSpliced(last + 1, 0, copy));
  }

  protected removeForm(group: OpenGroup): void {
    const groups = this.forms().filter((one) => one !== group);
    groups.filter(({ name }) => name === group.name).forEach((one, index) => (one.index = index));
    this.#publish([...groups]);
  }

  protected async submit(): Promise<void> {
    if (!this.ready() || this.#flow.busy()) return;
    // A switch may still bring further fields.
    await this.#here(this.#mps.due);
    await this.#here(this.#recalculation);
    for (const { formGroup } of this.forms()) {
      for (const control of Object.values(formGroup.controls)) control.updateValueAndValidity();
      formGroup.markAllAsTouched();
    }
    if (this.forms().some(({ formGroup }) => formGroup.invalid)) {
      await this.#showErrorAlert(notCreated, 'Проверьте правильность заполнения полей');
      return;
    }
    await this.#order();
  }

  async #order(): Promise<void> {
    const attachments = this.forms().map(attachmentsOf);
    const uploads = attachments.flatMap((one) => one.uploads);
    const request: DcDocumentRequest = {
      templateId: this.#templateId,
      fieldGroups: this.forms().map((group, place) => ({
        name: group.name,
        fields: [...parseFields(group), ...attachments[place].fields],
        index: group.index,
      })),
    };
    const { action, docId } = this.#state;
    const document = await this.#flow.run({
      request: [request, uploads],
      edits: true,
      create: (earlier) => {
        const id = earlier?.id ?? (action === 'update' ? docId : undefined);
        return this.#service.createDoc({ ...request, ...(id && { id }) });
      },
      prepare: ({ id }, change) =>
        sendFiles(id, uploads, (upload) => this.#service.attachDocFile(id, upload), change !== 'same'),
      cancelled: () => this.#loader.showToast(notCreated),
      tell: (failure) => this.#tell(failure),
    });
    if (!document) return;
    void this.#loader.showToast('Документ создан!', 3000, 'success');
    await this.#navigation.root('payment/references', undefined, { animated: true, animationDirection: 'back' });
  }

  async #tell({ error, text, step, perhapsDone }: OrderFailure): Promise<void> {
    const { texts, warningText } = (error ?? {}) as Partial<FilesFailure> & { warningText?: string };
    if (step === 'confirm' && !perhapsDone) return this.#loader.showToast(text);
    for (const one of texts ?? [warningText || text]) {
      await this.#showErrorAlert(one);
      await this.#alerts.closed();
    }
  }

  #initializeDocument({ templateId, title, fieldGroups }: DcDocument): void {
    this.#templateId = String(templateId);
    if (title) this.title.set(title);
    const groups = getArray(fieldGroups).toSorted(
      (one, other) => (one.order ?? 0) - (other.order ?? 0) || (one.index ?? 0) - (other.index ?? 0),
    );
    this.#show(groups.map((group) => this.#open(group, group.index ?? 0)));
  }

  #open(told: DcFieldGroup, index: number, empty = false): OpenGroup {
    const fields = sortedFields(told.fields);
    const config = createFormConfig(fields, {
      service: this.#forms,
      empty,
      search: (fieldName) =>
        this.#service.createContextFunction({ groupCode: told.name, templateId: this.#templateId, fieldName }),
    });
    const formGroup = this.#forms.generateFormGroup(config);
    return { name: told.name, index, told, fields, config, formGroup, visible: signal(told.visible !== false) };
  }

  #show(groups: readonly OpenGroup[]): void {
    this.forms.set(groups);
    this.#mps.forms.set(groups);
  }

  #publish(groups: readonly OpenGroup[]): void {
    this.#show(groups);
    if (this.#lastChecking) this.#recalculation = this.#reCalc();
  }

  /** Asks the bank once for each set of values. */
  async #reCalc(): Promise<void> {
    const fieldGroups = this.forms().map((group) => ({
      name: group.name,
      fields: parseFields(group, group.index).filter(({ value }) => value !== ''),
      index: group.index,
    }));
    const checking = JSON.stringify(
      fieldGroups.map(({ name, index, fields }) => [name, index, fields.filter(({ value }) => value !== null)]),
    );
    if (!fieldGroups.length || checking === this.#lastChecking) return;
    const before = this.#lastChecking;
    this.#lastChecking = checking;
    const request = (this.#latest = {});
    const asked = this.forms().map(({ formGroup }) => formGroup.getRawValue() as Record<string, unknown>);
    const groups = this.forms();
    try {
      const answer = this.#service.getDocReCalc({ templateId: this.#templateId, fieldGroups });
      const result = await this.#here(this.#loader.during(answer));
      if (request !== this.#latest) return;
      groups.forEach((group, place) => this.#apply(group, result, asked[place]));
      if (result?.absError) await this.#showErrorAlert(result.absError);
    } catch (error) {
      this.#lastChecking = before;
      if (!isSilent(error)) console.debug('The form was not worked out anew', error);
    }
  }

  /** An entry made since the bank was asked stays. */
  #apply(group: OpenGroup, result: DcRecalcResult | null, asked: Record<string, unknown>): void {
    const told = getArray(result?.fieldGroups).find(
      ({ name, index = 0 }) => name === group.name && Number(index) === group.index,
    );
    if (!told) return;
    if (told.visible !== undefined) group.visible.set(told.visible);
    for (const field of getArray(told.fields)) {
      const config = group.config.find((one) => one.field.name === field.name);
      const control = group.formGroup.controls[field.name];
      if (!config || !control) continue;
      const { hideBySetting, mandatory, visualDisabled } = config.visual;
      if (field.visible !== undefined) hideBySetting.set(!field.visible);
      if (field.readonly !== undefined) visualDisabled.set(field.readonly);
      if (field.mandatory !== undefined) mandatory.set(field.mandatory);
      if (field.dicItems) {
        const { options, radios } = itemsFor(this.#forms, field);
        config.select.items.set(options);
        config.radioGroup.items.set(radios);
        const isGone = control.value && !options.some(({ value }) => value === control.value);
        if (isGone && !config.select.filterFunction) control.setValue(null);
      }
      const isNew = field.value !== undefined && field.value !== null && field.value !== '';
      if (isNew && control.value === asked[field.name]) control.setValue(field.value);
      control.updateValueAndValidity();
    }
  }

  #showErrorAlert(header: string, subHeader = ''): Promise<void> {
    return this.#alerts.showAlert({ header, subHeader, buttons: [okCyrillic] });
  }
}
