import { NgTemplateOutlet } from '@angular/common';
import { booleanAttribute, Component, computed, input, output } from '@angular/core';
import { dayText } from '@app/core/utils/dates';
import { AmountComponent } from '@app/shared/components/amount/amount.component';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { FormCheckboxComponent } from '@app/shared/components/form-checkbox/form-checkbox.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { MoneyPipe } from '@app/shared/pipes/money.pipe';
import type { GisInvoice } from '../invoices.types';

/** A charge as a card: who is charged, for what, how much. In select mode it is marked instead of paid. */
@Component({
  selector: 'app-card-payment',
  imports: [AmountComponent, MoneyPipe, ButtonComponent, FormCheckboxComponent, NgTemplateOutlet, SvgIconComponent],
  templateUrl: './card-payment.component.html',
  styleUrl: './card-payment.component.css',
})
export class CardPaymentComponent {
  readonly document = input<GisInvoice>();
  readonly selectMode = input(false, { transform: booleanAttribute });
  readonly checked = input(false, { transform: booleanAttribute });

  /** "Оплатить" was tapped. The tap goes on to whatever holds the card. */
  readonly submitted = output<GisInvoice>();
  readonly selected = output<boolean>();
  /** The requisites are wanted, and nothing else: this tap ends here. */
  readonly iconClicked = output<GisInvoice>();

  protected readonly date = computed(() => dayText(this.document()?.docDate));
  /** A toll road debt is titled by the road's owner; a single passage is described by its route. */
  protected readonly title = computed(() => {
    const { category, corrName } = this.document() ?? {};
    return category === 'TRNS0002' ? corrName : '';
  });
  protected readonly description = computed(() => {
    const { category, offensePlace, description } = this.document() ?? {};
    return (category === 'TRNS0001' ? offensePlace : description) ?? '';
  });

  /** Tells the buttons of one charge from those of another. */
  protected readonly name = computed(() => this.title() || this.description());

  protected openRequisites(event: Event, document: GisInvoice): void {
    event.stopPropagation();
    this.iconClicked.emit(document);
  }
}
