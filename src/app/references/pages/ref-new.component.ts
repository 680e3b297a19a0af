import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { PageComponent } from '@app/shared/components/page/page.component';
import { DcService } from '../dc.service';
import type { DcGroupState } from '../dc.types';
import { RefChoiceComponent } from './ref-choice.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/references/new': undefined;
  }
}

/** What kinds of references and applications there are. */
@Component({
  selector: 'app-ref-new',
  imports: [PageComponent, RefChoiceComponent],
  template: `
    <app-page title="Создать заявку" backBtn>
      <app-ref-choice icon="find-in-page" [load]="tabs$" (chosen)="openTemplate($event)" />
    </app-page>
  `,
})
export class RefNewComponent {
  readonly #navigation = inject(NavigationService);
  readonly #service = inject(DcService);

  /** Leaves out the empty group that the service makes up when the bank has none. */
  protected readonly tabs$ = async (): Promise<DcGroupState[]> =>
    (await this.#service.getTemplates()).flatMap(({ code, caption: title }) => (code ? [{ code, title }] : []));

  protected openTemplate(group: DcGroupState): void {
    void this.#navigation.forward('references/group', group);
  }
}
