import { Component, inject, signal } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { PageComponent } from '@app/shared/components/page/page.component';
import { DcService } from '../../dc.service';
import type { DcFormState, DcTemplateType } from '../../dc.types';

/** The templates of one group. */
@Component({
  selector: 'app-ref-group',
  imports: [LoadAgainComponent, LoaderComponent, PageComponent],
  template: `
    <app-page backBtn [title]="title">
      @for (type of types(); track type.kind) {
        <button type="button" (click)="openTemplate(type)">{{ type.title }}</button>
      }
      @if (failed()) {
        <app-load-again (again)="load()" />
      } @else if (!types()) {
        <app-loader />
      }
    </app-page>
  `,
  styleUrl: './choice.css',
})
export class RefGroupComponent {
  readonly #navigation = inject(NavigationService);
  readonly #service = inject(DcService);
  readonly #state = this.#navigation.state<{ code?: string; title?: string }>();

  protected readonly title = this.#state?.title;
  protected readonly types = signal<readonly DcTemplateType[] | undefined>(undefined);
  protected readonly failed = signal(false);

  constructor() {
    void this.load();
  }

  protected async load(): Promise<void> {
    this.failed.set(false);
    try {
      this.types.set(await this.#service.getGroupItems(this.#state?.code ?? ''));
    } catch {
      this.failed.set(true);
    }
  }

  protected openTemplate({ kind, title }: DcTemplateType): void {
    void this.#navigation.forward('references/document', { kind, title } satisfies DcFormState);
  }
}
