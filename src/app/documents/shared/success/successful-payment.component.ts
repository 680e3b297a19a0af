import { Component, ElementRef, type OnInit, computed, inject, input, output, signal } from '@angular/core';
import { blockTaps } from '@app/core/navigation/block-taps';
import { somethingCame } from '@app/core/navigation/deaf-place';
import { NavigationService } from '@app/core/navigation/navigation.service';
import type { PlainAddress } from '@app/core/navigation/page-states';
import { untilLeft } from '@app/core/navigation/until-left';
import type { DocumentAction, RepeatRecord } from '@app/documents/documents.types';
import { ProductsService } from '@app/accounts/products.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { presence } from '@app/shared/components/page/inputs';
import { BaseDocumentComponent } from '../base-document.component';
import type { DocumentOutcome } from '../document-flow.types';
import { DocumentActionsComponent } from '../document-actions/document-actions.component';
import { tellsOutcome } from '../tells-outcome';
import { outcomeTitles, SuccessPictureComponent } from './success-picture.component';

/** Bare attributes arrive as an empty text. */
type Flag = boolean | '' | null | undefined;

const notGiven = 'not given';

const messages: Partial<Record<DocumentOutcome, string>> = { success: 'Документ отправлен!' };

/**
 * The whole view ignores taps, and the place of the last tap for longer. The customer may have tapped "OK" twice: the
 * second tap must not order anything again.
 */
const deafMs = 1000;

/** By then a host that goes on by itself has left. */
const hostLeavesMs = 1000;

/** Takes the place of a screen's content once its document is confirmed, and tells what became of it. */
@Component({
  selector: 'app-successful-payment',
  imports: [ButtonBlockComponent, DocumentActionsComponent, SuccessPictureComponent],
  template: `
    <app-button-block
      height100
      [buttonText]="successBtnText()"
      [buttonLoading]="redirectInflight()"
      (buttonClicked)="continue()"
    >
      <section role="status">
        <app-success-picture [outcome]="outcome()" />
        <h2>{{ title() ?? titles[outcome()] }}</h2>
        <p>{{ message() ?? messages[outcome()] }}</p>
      </section>
      @if (!hideActions()) {
        <app-document-actions
          [id]="id()"
          [sendEmailButtonText]="sendEmailButtonText()"
          [allowedActions]="allowedActions()"
          [repeat]="repeat()"
          [successRedirectForAddToFavorites]="redirect()"
        />
      }
    </app-button-block>
  `,
  styleUrl: './successful-payment.component.css',
  host: { '[attr.title]': 'null' },
})
export class SuccessfulPaymentComponent extends BaseDocumentComponent implements OnInit {
  readonly #here = untilLeft();
  readonly #host = inject<ElementRef<Element>>(ElementRef).nativeElement;
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #products = inject(ProductsService);

  readonly outcome = input<DocumentOutcome>('success');
  /** In place of the outcome's own texts. */
  readonly title = input<string>();
  readonly message = input<string>();
  readonly sendEmailButtonText = input('Отправить');
  /** Where "continue" leads; "payments" when empty. */
  readonly successRedirect = input<PlainAddress>();
  readonly successBtnText = input('Продолжить');
  readonly clearProducts = input(true);
  readonly hideActions = input(false);
  readonly repeat = input<RepeatRecord>();
  /** "Повторить" opens a new form instead of the one from which the document was sent. */
  readonly canRepeat = input(false);
  /** The confirmed document. */
  readonly id = input<string>();
  /** Anything but false: the host goes on by itself when `cancel` fires. */
  readonly customContinue = input<Flag>(false);
  /** False offers all actions, anything else only sending. Without it there are none. */
  readonly sendOnly = input<Flag | typeof notGiven>(notGiven);
  readonly noFav = input(false);
  /** The host's page can be left at once. */
  readonly noInitPageCanLeave = input(false, { transform: presence });

  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly cancel = output<void>();

  protected readonly titles = outcomeTitles;
  protected readonly messages = messages;
  protected readonly redirectInflight = signal(false);
  protected readonly redirect = computed(() => this.successRedirect() || 'payments');
  protected readonly allowedActions = computed((): DocumentAction[] => {
    if (this.sendOnly() === notGiven) return [];
    // What is on its way must not be ordered a second time.
    if (this.sendOnly() !== false || this.outcome() === 'waiting') return ['send'];
    const again = this.canRepeat() ? 'replay' : 'return';
    return this.noFav() ? ['send', again] : ['favorites', 'send', again];
  });

  constructor() {
    super();
    tellsOutcome(this.id);
  }

  ngOnInit(): void {
    if (!this.noInitPageCanLeave()) this.setPageCanLeave(false);
    this.#loader.enableLoader(false);
    somethingCame(deafMs);
    setTimeout(blockTaps(this.#host), deafMs);
    // Also for a customer who leaves by another way than "continue".
    this.#products.resetProductsCacheTimer();
  }

  async continue(): Promise<void> {
    if (this.redirectInflight()) return;
    this.redirectInflight.set(true);
    if (this.clearProducts()) this.#products.clearProducts();
    this.setPageCanLeave(true);
    // Before the host goes on: it may load the list anew at once.
    this.#products.resetProductsCacheTimer();
    this.cancel.emit();
    if (this.customContinue() === false) {
      const options = { animated: true, returns: true };
      if (await this.#navigation.root(this.redirect(), undefined, options).catch(() => false)) return;
    } else {
      await this.#here(new Promise((resolve) => setTimeout(resolve, hostLeavesMs)));
    }
    // The page is still shown: the navigation was refused, or a part of the next page could not be fetched.
    this.redirectInflight.set(false);
    if (!this.noInitPageCanLeave()) this.setPageCanLeave(false);
  }
}
