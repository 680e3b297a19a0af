import { Component, input, output } from '@angular/core';
import { IconListItemComponent } from '@app/shared/components/icon-list-item/icon-list-item.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { PageComponent } from '@app/shared/components/page/page.component';

export interface TransferMenuItem<Type extends string = string> {
  title: string;
  icon: string;
  /** Identifies the choice to the next screen. */
  type: Type;
}

/** A whole page of ways to transfer. Without rows it waits for them. */
@Component({
  selector: 'app-transfer-menu',
  imports: [IconListItemComponent, LoaderComponent, PageComponent],
  template: `
    <app-page backBtn noScroll [title]="title()">
      <div class="rows">
        @for (item of actions(); track item.type) {
          <app-icon-list-item [icon]="item.icon" [title]="item.title" (click)="choose.emit(item)" />
        } @empty {
          <app-loader />
        }
      </div>
    </app-page>
  `,
  styles: `
    .rows {
      height: 100%;
      padding-top: 8px;
    }
  `,
  // Ionic slides in what a page holds directly, and only if it bears this class.
  host: { class: 'ion-page' },
})
export class TransferMenuComponent<Type extends string = string> {
  readonly title = input.required<string>();
  readonly actions = input.required<readonly TransferMenuItem<Type>[]>();
  readonly choose = output<TransferMenuItem<Type>>();
}
