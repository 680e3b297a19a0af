import { Component, inject, signal } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { PageComponent } from '@app/shared/components/page/page.component';
import { DcService } from '../../dc.service';
import type { DcTemplateGroup } from '../../dc.types';

/** What kinds of references and applications there are. */
@Component({
  selector: 'app-ref-new',
  imports: [LoadAgainComponent, LoaderComponent, PageComponent],
  template: `
    <app-page title="Создать заявку" backBtn>
      @for (group of groups(); track group.code) {
        <button type="button" (click)="openTemplate(group)">{{ group.caption }}</button>
      }
      @if (failed()) {
        <app-load-again (again)="load()" />
      } @else if (!groups()) {
        <app-loader />
      }
    </app-page>
  `,
  styleUrl: './choice.css',
})
export class RefNewComponent {
  readonly #navigation = inject(NavigationService);
  readonly #service = inject(DcService);

  protected readonly groups = signal<readonly DcTemplateGroup[] | undefined>(undefined);
  protected readonly failed = signal(false);

  constructor() {
    void this.load();
  }

  protected async load(): Promise<void> {
    this.failed.set(false);
    try {
      // Without any group the service makes one up.
      this.groups.set((await this.#service.getTemplates()).filter(({ code }) => code));
    } catch {
      this.failed.set(true);
    }
  }

  protected openTemplate({ code, caption: title }: DcTemplateGroup): void {
    void this.#navigation.forward('references/group', { code, title });
  }
}
