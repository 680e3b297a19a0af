import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { PageComponent } from '@app/shared/components/page/page.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'rfcl/result': { readonly contentText: string };
  }
}

/** The loan is signed: how long the customer may still give it back. */
@Component({
  selector: 'page-rfcl-result',
  imports: [ButtonBlockComponent, PageComponent],
  template: `
    <app-page backBtn noScroll title="Оформления кредита" [customBackBtnFunction]="close">
      <app-button-block height100 buttonText="Закрыть" (buttonClicked)="close()">
        <section role="status">
          <svg viewBox="0 0 160 160" width="160" height="160" aria-hidden="true">
            <circle cx="80" cy="80" r="76" fill="#e8f3e5" />
            <path d="M46 28h48l22 22v78a6 6 0 0 1-6 6H46a6 6 0 0 1-6-6V34a6 6 0 0 1 6-6Z" fill="#fff" />
            <path d="M94 28v16a6 6 0 0 0 6 6h16Z" fill="#7fbb6f" />
            <path d="M52 64h52M52 76h52M52 88h32" stroke="#a8b8c9" stroke-width="4" stroke-linecap="round" />
            <path
              d="M52 116c8-16 14-14 10-4s4 8 10-2 8 2 14 0"
              fill="none"
              stroke="#3e7e2f"
              stroke-width="3"
              stroke-linecap="round"
            />
            <circle cx="112" cy="116" r="20" fill="#58dac3" />
            <path d="m103 116 6 6 12-12" fill="none" stroke="#0f3d33" stroke-width="4" stroke-linecap="round" />
          </svg>
          <h2>Индивидуальные условия подписаны</h2>
          <p>{{ contentText }}</p>
        </section>
      </app-button-block>
    </app-page>
  `,
  styles: `
    section {
      display: grid;
      justify-items: center;
      padding: 48px 8px 24px;
      text-align: center;
      text-wrap: balance;
    }
    h2 {
      margin: 24px 0 12px;
      font: var(--app-type-headline);
      /* "Индивидуальные" stays whole on the smallest phone, too */
      font-size: min(calc(22 * var(--app-px)), 9.6vw / var(--app-letters));
    }
    p {
      margin: 0;
      color: var(--app-ink-2);
    }
  `,
})
export class RfclResultPage {
  readonly #navigation = inject(NavigationService);

  protected readonly contentText = this.#navigation.state<'rfcl/result'>()?.contentText ?? '';

  protected readonly close = (): unknown => this.#navigation.root('home');
}
