import { Component, inject } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { PageComponent } from '@app/shared/components/page/page.component';
import { DcService } from '../dc.service';
import type { DcGroupState, DcTemplateType } from '../dc.types';
import { RefChoiceComponent } from './ref-choice.component';

declare module '@app/core/navigation/page-states' {
  interface PageStates {
    'payment/references/group': DcGroupState;
  }
}

/** The templates of one group. */
@Component({
  selector: 'app-ref-group',
  imports: [PageComponent, RefChoiceComponent],
  template: `
    <app-page backBtn [title]="title">
      <app-ref-choice icon="description" [load]="groups$" (chosen)="openTemplate($event)" />
    </app-page>
  `,
})
export class RefGroupComponent {
  readonly #navigation = inject(NavigationService);
  readonly #service = inject(DcService);
  readonly #group = this.#navigation.state<'payment/references/group'>();

  protected readonly title = this.#group?.title;
  /** An empty answer reads as one template without a kind. */
  protected readonly groups$ = async (): Promise<DcTemplateType[]> =>
    this.#group ? (await this.#service.getGroupItems(this.#group.code)).filter(({ kind }) => kind) : [];

  protected openTemplate({ kind }: DcTemplateType): void {
    void this.#navigation.forward('references/document', { kind });
  }
}
