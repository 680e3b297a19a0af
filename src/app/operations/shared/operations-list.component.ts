import {
  booleanAttribute,
  Component,
  effect,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  viewChild,
} from '@angular/core';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { ModalsService } from '@app/core/alerts/modals.service';
import { oneAtATime } from '@app/core/loader/one-at-a-time';
import { ButtonComponent } from '@app/shared/components/button/button.component';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { LongListDirective } from '@app/shared/components/long-list/long-list.directive';
import { NothingHereComponent } from '@app/shared/components/nothing-here/nothing-here.component';
import type { RefreshEvent } from '@app/shared/components/page/page.types';
import type { Operation, OperationsByDate } from '../operations.types';
import { OperationsDayComponent } from './operations-day.component';

/** The history by days. It scrolls by itself, and what its host puts into it scrolls along above the days. */
@Component({
  selector: 'app-operations-list',
  imports: [
    ButtonComponent,
    IonRefresher,
    IonRefresherContent,
    LoadAgainComponent,
    LoaderComponent,
    LongListDirective,
    NothingHereComponent,
    OperationsDayComponent,
  ],
  templateUrl: './operations-list.component.html',
  styleUrl: './operations-list.component.css',
})
export class OperationsListComponent {
  readonly #modals = inject(ModalsService);

  /** Nothing while they load. */
  readonly operationsByDate = input<readonly OperationsByDate[]>();
  /** They could not be loaded. */
  readonly failed = input(false);
  /** The period holds more than the bank has told. */
  readonly cut = input(false);
  readonly isRefresh = input(false, { transform: booleanAttribute });
  readonly more = input(false);

  readonly refreshedOperations = output<void>();
  readonly showMore = output<void>();
  readonly again = output<void>();

  /** What scrolls. */
  readonly area = viewChild.required<ElementRef<HTMLElement>>('area');

  /** The previous operations keep their place while others load. */
  protected readonly operations = linkedSignal<readonly OperationsByDate[] | undefined, readonly OperationsByDate[]>({
    source: this.operationsByDate,
    computation: (days, before) => days ?? before?.value ?? [],
  });

  protected readonly dayOf = ({ date }: OperationsByDate): string => date.groupDate;
  protected readonly sizeOf = ({ operations }: OperationsByDate): number => 40 + 60 * operations.length;

  #pulled?: HTMLIonRefresherElement;

  constructor() {
    effect(() => {
      if (!this.operationsByDate()) return;
      void this.#pulled?.complete();
      this.#pulled = undefined;
    });
  }

  protected refresh({ target }: RefreshEvent): void {
    this.#pulled = target;
    this.refreshedOperations.emit();
  }

  /** The window is imported lazily: it brings the rows of all kinds of documents, which the list doesn't need. */
  protected readonly open = oneAtATime(async (operation: Operation) => {
    const { OperationsInfoComponent } = await import('../details/operations-info.component');
    await this.#modals.show(OperationsInfoComponent, { operation });
  });
}
