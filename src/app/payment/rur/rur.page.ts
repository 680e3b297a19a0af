import { Component, inject, viewChild } from '@angular/core';
import type { ViewWillEnter } from '@ionic/angular/common';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { PaymentPrefill } from '../base-payment.component';
import type { CorrDirection, CorrType } from '../rur.types';
import { RurComponent } from './rur.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/rur': RurState;
  }
}

interface RurState {
  type?: 'anotherBankAccount' | 'bankAccount' | 'bankCard' | 'phone';
  mode?: CorrType;
  /** A template, a finished transfer, or one made of a scanned code. */
  template?: PaymentPrefill;
  /** When set, the form edits this template and pays nothing. */
  templateId?: string;
  isQrTemplate?: boolean;
  /** The template was read from a code just now: its bill is still to be paid. */
  isScanned?: boolean;
}

/** The ways to pay a person, with their names in menus and templates. */
const toPeople: Readonly<Record<CorrDirection, readonly [type: RurState['type'], title: string]>> = {
  1: ['anotherBankAccount', 'На счёт в другой банк'],
  2: ['bankAccount', 'На счёт внутри банка'],
  3: ['bankCard', 'На карту внутри банка'],
  4: ['phone', 'По телефону внутри банка'],
};

const toOthers: Readonly<Partial<Record<CorrType, string>>> = {
  ip: 'Индивидуальному предпринимателю',
  ul: 'Юридическому лицу',
  nalog: 'Налоговый орган',
  tamozh: 'Таможенный орган',
  gis_gmp: 'Оплата гос. или муниципальных услуг',
};

/** A ruble transfer. */
@Component({
  selector: 'page-rur',
  imports: [PageComponent, RurComponent],
  template: `
    <app-page backBtn noScroll [title]="title">
      @if (state) {
        <app-rur
          [corrDirection]="direction"
          [corrType]="mode"
          [template]="state.template"
          [templateId]="state.templateId"
          [isQrTemplate]="isQrTemplate"
          [isScanned]="!!state.isScanned"
          [title]="title"
        />
      }
    </app-page>
  `,
})
export class RurPage extends BasePage implements ViewWillEnter {
  protected readonly state = inject(NavigationService).state<'payment/rur'>();
  protected readonly isQrTemplate = !!this.state?.isQrTemplate;
  readonly mode = modeOf(this.state);
  readonly direction = directionOf(this.state);
  readonly title = toOthers[this.mode] ?? toPeople[this.direction][1];
  protected readonly form = viewChild(RurComponent);

  ionViewWillEnter(): void {
    void this.form()?.refresh();
  }
}

const modeOf = ({ template, mode }: RurState = {}): CorrType =>
  ((template?.['corrType'] as string | undefined)?.toLowerCase() as CorrType | undefined) ?? mode ?? 'fl';

function directionOf({ template, type }: RurState = {}): CorrDirection {
  const isMeant = (one: CorrDirection): boolean =>
    template ? Number(template['corrDirection']) === one : toPeople[one][0] === type;
  return ([1, 2, 3, 4] as const).find(isMeant) ?? 1;
}
