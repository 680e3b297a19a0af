import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { isSilent } from '@app/core/api/silent-errors';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { TemplatesService } from '@app/documents/templates.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { FormInputComponent } from '@app/shared/components/form-input/form-input.component';
import { IconListItemComponent } from '@app/shared/components/icon-list-item/icon-list-item.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { TemplateActions } from '../template-actions';

/** Edits a favourite: its name, its payment and its plan. */
@Component({
  selector: 'app-edit-template',
  imports: [ButtonBlockComponent, FormInputComponent, FormsModule, IconListItemComponent],
  template: `
    <app-button-block
      height100
      buttonText="Сохранить"
      [buttonDisabled]="nameNotChanged()"
      (buttonClicked)="saveTemplate()"
    >
      <app-form-input label="Название шаблона" [(ngModel)]="templateName" />
      @if (template()) {
        <app-icon-list-item
          icon="description"
          title="Редактировать реквизиты"
          [disabled]="isRegular()"
          (click)="goEditDetails()"
        />
      }
      @if (template()?.docType !== 'best2pay_transfer') {
        <app-icon-list-item icon="replay" [title]="makeRegularButtonText()" (click)="goPlanTemplate()" />
      }
      <app-icon-list-item icon="delete" title="Удалить" (click)="showDeleteTemplateAlert()" />
    </app-button-block>
  `,
  styles: `
    :host {
      display: block;
      height: 100%;
    }
    app-form-input {
      display: block;
      margin: 16px 16px 8px;
    }
  `,
})
export class EditTemplateComponent {
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #service = inject(TemplatesService);
  readonly #actions = new TemplateActions((request) => this.#here(this.#loader.during(request)));
  readonly #templates = toSignal(this.#service.templates$);

  readonly id = input.required<string>();

  protected readonly template = computed(() => this.#templates()?.find(({ id }) => id === this.id()));
  readonly #savedName = computed(() => this.template()?.name);
  /** Follows the saved name until the customer types another one: the list may be loaded anew meanwhile. */
  protected readonly templateName = linkedSignal<string | undefined, string>({
    source: this.#savedName,
    computation: (saved, last) => {
      const isTyped = last && last.value !== (last.source ?? '');
      return isTyped ? last.value : (saved ?? last?.value ?? '');
    },
  });
  protected readonly nameNotChanged = computed(() => this.templateName() === this.#savedName());
  protected readonly isRegular = computed(() => (this.template()?.status ?? 'new') !== 'new');
  protected readonly makeRegularButtonText = computed(() =>
    this.isRegular() ? 'Отменить регулярный платёж' : 'Сделать регулярным',
  );

  protected goEditDetails(): void {
    const template = this.template();
    if (template && !this.isRegular()) void this.#service.goMakePaymentOnTemplate(template, true);
  }

  protected goPlanTemplate(): void {
    if (this.isRegular()) this.showCancelPlanTemplateAlert();
    else void this.#navigation.forward('favourites/plan', { id: this.id(), redirect: 'FavouritesPage' });
  }

  protected showCancelPlanTemplateAlert(): void {
    void this.#alerts.showAlert({
      header: 'Отмена',
      message: 'Вы уверены, что хотите отменить регулярный платёж?',
      cssClass: 'inverted-accent',
      buttons: [
        { text: 'Отмена', role: 'cancel' },
        { text: 'Подтвердить', handler: () => void this.#actions.cancelPlanTemplate(this.id()) },
      ],
    });
  }

  protected showDeleteTemplateAlert(): void {
    this.#actions.askToDelete(this.id(), () => void this.#navigation.back());
  }

  protected async saveTemplate(): Promise<void> {
    const body = { id: this.id(), name: this.templateName() };
    try {
      await this.#here(this.#loader.during(this.#service.modifyTemplate(body)));
    } catch (error) {
      if (!isSilent(error)) await this.#actions.errorHandler(error);
    }
  }
}
