import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { UserDataService } from '@app/core/customer/user-data.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { isTruthy } from '@app/core/utils/values';
import { DocumentFlow } from '@app/documents/shared/document-flow';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { IconListItemComponent } from '@app/shared/components/icon-list-item/icon-list-item.component';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { BasePage } from '@app/shared/components/page/base-page';
import { PageComponent } from '@app/shared/components/page/page.component';
import { SbpService } from '../sbp.service';
import type { SbpConnectAgreeRules, SbpPermissions } from '../sbp.types';
import { offeredActions, type SbpSetupAction } from './sbp-setup-actions';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    /** Asked for when the page before doesn't know them. */
    'other/sbp-setup': { readonly settings: SbpPermissions['settings'] | undefined };
  }
}

/** Everything the customer can settle for fast payments. */
@Component({
  selector: 'page-sbp-setup',
  imports: [IconListItemComponent, PageComponent],
  template: `
    <app-page backBtn title="Система быстрых платежей" [customBackBtnFunction]="back">
      <div>
        @for (item of items(); track item.type) {
          <app-icon-list-item
            [icon]="item.icon"
            [title]="item.title"
            [type]="item.type"
            [checkbox]="!item.page"
            [checkboxChecked]="!item.page && isOn(item)"
            [class.unknown]="item.type === 'sbpAgree' && agreed() === undefined"
            (click)="clickItem(item)"
          />
        }
      </div>
    </app-page>
  `,
  styles: `
    div {
      padding-top: 8px;
    }
    /* keeps its place, so that the rows below stay where they are when it comes */
    .unknown {
      visibility: hidden;
    }
  `,
})
export class SbpSetupPage extends BasePage {
  readonly #alerts = inject(AlertsService);
  readonly #flow = new DocumentFlow();
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #sbp = inject(SbpService);
  readonly #userData = inject(UserDataService);
  readonly #here = untilLeft();

  readonly #settings = signal(this.#navigation.state<'other/sbp-setup'>()?.settings);
  /** Whether the customer takes part: undefined until that is known, null when it can't be read. */
  protected readonly agreed = signal<boolean | null | undefined>(undefined);
  readonly #paysCharges = signal<boolean | undefined>(undefined);
  #rules?: SbpConnectAgreeRules;

  protected readonly items = computed(() => {
    const settings = this.#settings();
    const offered = settings ? offeredActions(settings) : [];
    return this.agreed() === null ? offered.filter(({ type }) => type !== 'sbpAgree') : offered;
  });

  constructor() {
    super();
    // The customer may also join by the checkbox on a page opened from here.
    this.#sbp.agreementSet$.pipe(takeUntilDestroyed()).subscribe((agreed) => {
      if (this.agreed() !== null) this.agreed.set(agreed);
    });
    void this.#load();
    void this.#loadClient();
  }

  readonly back = (): void => {
    void this.#navigation.root('other', undefined, { animated: true, animationDirection: 'back' });
  };

  protected isOn({ type }: SbpSetupAction): boolean {
    return type === 'sbpAgree' ? !!this.agreed() : !!this.#paysCharges();
  }

  protected clickItem({ type, page }: SbpSetupAction): void {
    if (page) void this.#navigation.forward(page);
    else void (type === 'sbpAgree' ? this.#switchAgreement() : this.#switchCharges());
  }

  async #load(): Promise<void> {
    try {
      if (!this.#settings()) {
        const { settings } = await this.#here(this.#loader.during(this.#sbp.getSbpPermissionsSettings()));
        this.#settings.set(settings);
      }
    } catch (error) {
      await this.#alerts.showFailure(error);
      return;
    }
    if (!offeredActions(this.#settings()!).some(({ type }) => type === 'sbpAgree')) return;
    // If these requests fail, there is no switch, or its prompt lacks the bank's text.
    const agreement = await this.#here(this.#sbp.getAgreement()).catch(() => undefined);
    // What he has chosen meanwhile is newer than the answer.
    this.agreed.update((agreed) => agreed ?? agreement?.isActive ?? null);
    this.#rules = await this.#here(this.#sbp.getConnectAgreeSettings()).catch(() => undefined);
  }

  async #loadClient(): Promise<void> {
    const client = await this.#here(this.#userData.getClientInfo(true)).catch(() => undefined);
    this.#paysCharges.update((pays) => pays ?? isTruthy(client?.sbpGisAccept));
  }

  async #switchAgreement(): Promise<void> {
    const agree = !this.agreed();
    const ordered = await this.#flow.run({
      request: agree,
      create: () => this.#sbp.setAgreement(agree),
      confirm: { preHeaderMessage: agree ? this.#rules?.agreeText : this.#rules?.notAgreeText },
      // A plain failure needs no alert here: the switch shows it.
      tell: ({ perhapsDone, text }) => perhapsDone && this.#alerts.showErrorAlert(text),
    });
    if (ordered) this.agreed.set(agree);
  }

  async #switchCharges(): Promise<void> {
    const accept = !this.#paysCharges();
    const isSet = await this.#here(this.#loader.during(this.#sbp.setSbpDefaultPayAgreement(accept))).then(
      () => true,
      () => false,
    );
    if (isSet) this.#paysCharges.set(accept);
  }
}
