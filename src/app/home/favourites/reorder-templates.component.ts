import { CdkDrag, type CdkDragDrop, CdkDragHandle, CdkDropList, moveItemInArray } from '@angular/cdk/drag-drop';
import { afterNextRender, Component, effect, inject, Injector, linkedSignal, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { TemplatesService } from '@app/documents/templates.service';
import type { PaymentTemplate } from '@app/documents/templates.types';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { TemplatesListItemComponent } from './templates-list-item.component';

/**
 * The favourites, to be put into another order: by a drag, under which the list scrolls on while the row rests at its
 * edge, or by hidden buttons, for keys and screen readers.
 */
@Component({
  selector: 'app-reorder-templates',
  imports: [CdkDrag, CdkDragHandle, CdkDropList, SvgIconComponent, TemplatesListItemComponent],
  template: `
    <span class="app-unseen" role="status">{{ told() }}</span>
    <div
      class="rows"
      cdkDropList
      cdkDropListLockAxis="y"
      [cdkDropListAutoScrollStep]="7"
      (cdkDropListDropped)="drop($event)"
    >
      @for (template of templates().slice(0, drawn()); track template.id; let place = $index) {
        <app-templates-list-item cdkDrag cdkDragBoundary=".rows" [template]="template">
          <span cdkDragHandle class="handle"><app-svg-icon icon="reorder" /></span>
          @for (way of ways; track way) {
            <button
              #button
              type="button"
              class="app-unseen by-key"
              [class.up]="way.by < 0"
              [attr.aria-label]="way.name + ': ' + template.name"
              [attr.aria-disabled]="!templates()[place + way.by] || null"
              (click)="step(place, way.by, button)"
            >
              <app-svg-icon icon="select" />
            </button>
          }
        </app-templates-list-item>
      }
    </div>
  `,
  styleUrls: ['./by-key.css', './reorder-templates.component.css'],
})
export class ReorderTemplatesComponent {
  readonly #alerts = inject(AlertsService);
  readonly #here = untilLeft();
  readonly #injector = inject(Injector);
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
  protected readonly ways = [
    { name: 'Выше', by: -1 },
    { name: 'Ниже', by: 1 },
  ];
  /** For screen readers: the new place of the row that a button has moved. */
  protected readonly told = signal('');

  constructor() {
    effect((changed) => {
      if (this.drawn() >= this.templates().length) return;
      const timer = setTimeout(() => this.drawn.update((rows) => rows + this.#service.pageSize));
      changed(() => clearTimeout(timer));
    });
  }

  protected drop({ previousIndex, currentIndex, item }: CdkDragDrop<unknown>): void {
    this.#move(previousIndex, currentIndex);
    // Who lets go while the list still scrolls would see only a part of the row.
    const show = (): void => item.element.nativeElement.scrollIntoView({ block: 'nearest' });
    afterNextRender(show, { injector: this.#injector });
  }

  protected step(from: number, by: number, button: HTMLElement): void {
    const { name } = this.templates()[from]!;
    const to = from + by;
    if (!this.templates()[to]) return;
    this.#move(from, to);
    const follow = (): void => {
      // A row that moves in the document loses the focus. What is said before that comes back would be cut short.
      button.focus();
      button.parentElement!.scrollIntoView({ block: 'nearest' });
      this.told.set(`${name}: ${to + 1} из ${this.templates().length}`);
    };
    afterNextRender(follow, { injector: this.#injector });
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

  #move(from: number, to: number): void {
    const templates = [...this.templates()];
    moveItemInArray(templates, from, to);
    this.templates.set(templates);
  }
}
