import { CdkDrag, type CdkDragDrop, CdkDragHandle, CdkDropList, moveItemInArray } from '@angular/cdk/drag-drop';
import { Component, effect, inject, linkedSignal, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { TemplatesService } from '@app/documents/templates.service';
import type { PaymentTemplate } from '@app/documents/templates.types';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { TemplatesListItemComponent } from './templates-list-item.component';

/** The favourites, to be dragged into another order. The list scrolls on while a row rests at its edge. */
@Component({
  selector: 'app-reorder-templates',
  imports: [CdkDrag, CdkDragHandle, CdkDropList, SvgIconComponent, TemplatesListItemComponent],
  template: `
    <div
      class="rows"
      cdkDropList
      cdkDropListLockAxis="y"
      [cdkDropListAutoScrollStep]="7"
      (cdkDropListDropped)="drop($event)"
    >
      @for (template of templates().slice(0, drawn()); track template.id) {
        <app-templates-list-item cdkDrag [template]="template">
          <span cdkDragHandle class="handle"><app-svg-icon icon="reorder" /></span>
        </app-templates-list-item>
      }
    </div>
  `,
  styleUrl: './reorder-templates.component.css',
})
export class ReorderTemplatesComponent {
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #loader = inject(LoaderControlService);
  readonly #navigation = inject(NavigationService);
  readonly #service = inject(TemplatesService);
  readonly #saved = toSignal(this.#service.templates$);

  /** In the order on screen. A new list of the bank changes the rows, not their order. */
  protected readonly templates = linkedSignal<
    readonly PaymentTemplate[] | null | undefined,
    readonly PaymentTemplate[]
  >({
    source: this.#saved,
    computation: (saved, before) => {
      const order = (before?.value ?? []).map(({ id }) => id);
      const place = ({ id }: PaymentTemplate): number => (order.includes(id) ? order.indexOf(id) : order.length);
      return (saved ?? []).toSorted((one, other) => place(one) - place(other));
    },
  });

  /** How many rows are drawn. A drag measures them all, so all are drawn, page by page, and not only those in view. */
  protected readonly drawn = signal(this.#service.pageSize);

  constructor() {
    effect((changed) => {
      if (this.drawn() >= this.templates().length) return;
      const timer = setTimeout(() => this.drawn.update((rows) => rows + this.#service.pageSize));
      changed(() => clearTimeout(timer));
    });
  }

  protected drop({ previousIndex, currentIndex }: CdkDragDrop<unknown>): void {
    const templates = [...this.templates()];
    moveItemInArray(templates, previousIndex, currentIndex);
    this.templates.set(templates);
  }

  /** The list goes out in its saved sequence. The first row on screen gets the highest number. */
  async confirmReorderTemplates(done?: () => void): Promise<void> {
    const fromLast = this.templates()
      .map(({ id }) => id)
      .reverse();
    const orders = (this.#saved() ?? []).map(({ id }) => ({ id, order: fromLast.indexOf(id) }));
    try {
      await this.#here(this.#loader.during(this.#service.reorderTemplates(orders)));
      done?.();
      await this.#navigation.back();
    } catch (error) {
      await this.#alerts.showFailure(error);
    }
  }
}
