import { Component, inject } from '@angular/core';
import type { ViewWillEnter } from '@ionic/angular/common';
import { untilLeft } from '@app/core/navigation/until-left';
import { okCyrillicSmall } from '@app/core/utils/button-texts';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { SbpLogoComponent } from '@app/shared/components/sbp-logo/sbp-logo.component';
import { SbpService } from '../sbp.service';
import { SbpFormComponent } from '../shared/sbp-form.component';
import { SbpUtilsService } from '../shared/sbp-utils.service';
import { ScreenLoading } from '@app/core/loader/screen-loading';
import { RulesForm } from './rules-form';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'other/sbp-agreement': undefined;
  }
}

/** Lets a customer join fast payments when a link of the payment system has brought him here. */
@Component({
  selector: 'page-sbp-agreement',
  imports: [PageComponent, SbpFormComponent, SbpLogoComponent],
  template: `
    <app-page backBtn noScroll title="Подключение к СБП" [customBackBtnFunction]="back">
      <app-sbp-form
        withoutAgreement
        buttonText="Сохранить"
        button2Text="Пропустить"
        [placeholder]="['input']"
        [loading]="loading"
        [formGroup]="rules.form"
        [agreeSettings]="setup()?.agreeSettings"
        [tariffUrl]="setup()?.tariffUrl"
        [buttonDisabled]="!rules.accepted()"
        (buttonClicked)="submit()"
        (button2Clicked)="back()"
      >
        <app-sbp-logo noMarginTop />
      </app-sbp-form>
    </app-page>
  `,
})
export class SbpAgreementPage extends BasePage implements ViewWillEnter {
  readonly #alerts = inject(AlertsService);
  readonly #flow = new DocumentFlow();
  readonly #loader = inject(LoaderControlService);
  readonly #sbp = inject(SbpService);
  readonly #utils = inject(SbpUtilsService);
  readonly #here = untilLeft();

  protected readonly loading = new ScreenLoading(() => this.#sbp.getAgreementSetup(), { atOnce: false });
  protected readonly setup = this.loading.data;
  protected readonly rules = new RulesForm();

  ionViewWillEnter(): void {
    this.#sbp.sbpAgreement$.next(false);
    void this.loading.load();
  }

  readonly back = (): void => void this.#utils.goHome();

  protected async submit(): Promise<void> {
    try {
      const { isActive } = await this.#here(this.#loader.during(this.#sbp.getAgreement()));
      if (isActive) {
        await this.#alerts.showAlert({
          header: 'Внимание!',
          subHeader: 'Вы уже подключены к СБП',
          buttons: [{ text: okCyrillicSmall, handler: () => this.back() }],
        });
        return;
      }
    } catch (error) {
      await this.#alerts.showFailure(error);
      return;
    }
    const agreeRules = this.rules.ticked() || undefined;
    const ordered = await this.#flow.run({
      request: { agreeRules },
      create: () => this.#sbp.setAgreement(true, agreeRules),
    });
    if (ordered) this.back();
  }
}
