import { Component, computed, inject, input, type OnInit, signal } from '@angular/core';
import { ModalController } from '@app/core/navigation/overlay-controllers';
import type { ApiErrorBody } from '@app/core/api/api.types';
import { untilLeft } from '@app/core/navigation/until-left';
import { removeSpaces } from '@app/core/utils/text';
import { type CardSecrets, NewCardService } from '@app/new-products/new-card.service';
import { clipboard } from '@app/platform/clipboard';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { ModalComponent } from '@app/shared/components/modal/modal.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import type { Product } from '@app/accounts/products.types';

interface CardRow {
  title: string;
  value: string;
  /** The real value behind the dots. */
  unmaskedValue?: string;
  /** The message shown after copying. */
  copyHint: string;
  /** Copied as a secret. */
  secret?: boolean;
}

/** What is printed on a card. Hidden from eyes nearby until the customer asks to see it. */
@Component({
  selector: 'app-virtual-card-requisites',
  imports: [ModalComponent, SvgIconComponent],
  templateUrl: './virtual-card-requisites.component.html',
  styleUrl: './virtual-card-requisites.component.css',
})
export class VirtualCardRequisitesComponent implements OnInit {
  readonly #alerts = inject(AlertsService);
  readonly #cards = inject(NewCardService);
  readonly #loader = inject(LoaderControlService);
  readonly #modalController = inject(ModalController);
  readonly #here = untilLeft();

  readonly title = input.required<string>();
  readonly id = input.required<string>();
  readonly product = input<Product>();

  protected readonly shown = signal(false);
  readonly #secrets = signal<CardSecrets | undefined>(undefined);
  protected readonly rows = computed(() => {
    const secrets = this.#secrets();
    return secrets ? rowsOf(secrets, this.product()?.cardSign) : [];
  });

  async ngOnInit(): Promise<void> {
    try {
      this.#secrets.set(await this.#here(this.#loader.during(this.#cards.virtualCardCvv(this.id()))));
    } catch (error) {
      // The code "0" says that nothing went wrong: the data are in the answer all the same.
      this.#secrets.set(error as CardSecrets);
      if (Number((error as ApiErrorBody).errorCode) !== 0) await this.#alerts.showFailure(error);
    }
  }

  protected async copy({ unmaskedValue, value, copyHint, secret }: CardRow): Promise<void> {
    await clipboard[secret ? 'writeSecret' : 'write'](unmaskedValue ?? value);
    await this.#loader.showToast(copyHint, 3000, 'success', 'Закрыть');
  }

  protected close(): void {
    void this.#modalController.dismiss();
  }
}

function rowsOf(secrets: CardSecrets, cardSign = ''): CardRow[] {
  // The bank may send numbers, which have lost their leading zeros.
  const text = (value: unknown): string => String(value ?? '');
  const [number, expiryDate] = [removeSpaces(secrets.cardNumber), text(secrets.expiryDate)];
  const cvv = typeof secrets.cvv === 'number' ? text(secrets.cvv).padStart(3, '0') : text(secrets.cvv);
  const rows: CardRow[] = [
    {
      title: 'Номер карты',
      value: number && `•••• •••• •••• ${number.slice(-4)}`,
      unmaskedValue: number.replace(/.{4}(?=.)/g, '$& '),
      copyHint: 'Номер карты скопирован',
    },
    {
      title: 'Срок действия',
      value: expiryDate ? `${expiryDate.slice(-2)}/${expiryDate.slice(-4, -2)}` : '',
      copyHint: 'Срок действия скопирован',
    },
    { title: 'Имя на карте', value: cardSign, copyHint: 'Имя на карте скопировано' },
    {
      title: 'CVC/CVV',
      value: cvv.trim() ? '•••' : '',
      unmaskedValue: cvv,
      copyHint: 'CVC/CVV-код скопирован',
      secret: true,
    },
  ];
  return rows.filter(({ value }) => value);
}
