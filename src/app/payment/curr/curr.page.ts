import { Component, inject, viewChild } from '@angular/core';
import type { ViewWillEnter } from '@ionic/angular/common';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import type { PaymentPrefill } from '../base-payment.component';
import type { CurrDirection } from '../curr.types';
import { CurrComponent } from './curr.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/curr': CurrState;
  }
}

interface CurrState {
  type?: 'anotherBankAccount' | 'bankAccount' | 'bankCard';
  /** A template or a finished transfer to fill the form with. It names its own direction. */
  template?: PaymentPrefill;
  /** When set, the form edits this template and pays nothing. */
  templateId?: string;
}

const titles: Record<CurrDirection, string> = {
  1: 'На счёт в другой банк',
  2: 'На счёт банка',
  3: 'На карту банка',
};

function directionOf({ type, template }: CurrState): CurrDirection {
  const direction = template
    ? Number(template['corrDirection'])
    : ['anotherBankAccount', 'bankAccount', 'bankCard'].indexOf(type ?? '') + 1;
  return direction === 2 || direction === 3 ? direction : 1;
}

/** Transfers in other currencies. */
@Component({
  selector: 'page-curr',
  imports: [CurrComponent, PageComponent],
  template: `
    <app-page backBtn noScroll [title]="title" [iconBtns]="['attachment']" (iconClicked)="attachFile()">
      <app-curr
        [corrDirection]="corrDirection"
        [title]="title"
        [template]="state.template"
        [templateId]="state.templateId"
      />
    </app-page>
  `,
})
export class CurrPage extends BasePage implements ViewWillEnter {
  protected readonly state = inject(NavigationService).state<'payment/curr'>() ?? {};
  readonly corrDirection = directionOf(this.state);
  readonly title = titles[this.corrDirection];
  protected readonly form = viewChild.required(CurrComponent);

  ionViewWillEnter(): void {
    void this.form().refresh();
  }

  attachFile(): void {
    this.form().attachFile();
  }
}
