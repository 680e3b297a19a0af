import { Component, input, output } from '@angular/core';
import { IconListItemComponent } from '@app/shared/components/icon-list-item/icon-list-item.component';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';

export interface ActionListItem<Name = string> {
  /** Reported on a tap. */
  readonly name: Name;
  readonly title?: string;
  readonly icon: string;
  readonly counter?: number;
  /** It leads to a further page. */
  readonly chevron?: boolean;
  /** It destroys something. */
  readonly danger?: boolean;
}

/** Rows to choose one of. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'action-list',
  imports: [IconListItemComponent, SvgIconComponent],
  template: `
    @for (item of items(); track item) {
      <app-icon-list-item
        whole
        [class.danger]="item.danger"
        [icon]="item.icon"
        [title]="item.title"
        (click)="actionClick(item)"
      >
        @if (item.counter) {
          <span class="badge">{{ item.counter }}</span>
        }
        @if (item.chevron) {
          <app-svg-icon icon="caret-right" />
        }
      </app-icon-list-item>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    .badge {
      min-width: 1lh;
      margin-inline-start: 12px;
      padding: 0 5px;
      border-radius: var(--app-radius-pill);
      background: var(--app-orange);
      color: #fff;
      font: 600 calc(11 * var(--app-px)) / calc(18 * var(--app-px)) var(--app-font);
      text-align: center;
    }
    app-svg-icon {
      --icon-size: 16px;

      margin-inline-start: 12px;
      color: var(--app-ink-3);
    }
  `,
})
export class ActionListComponent<Name> {
  readonly items = input.required<readonly ActionListItem<Name>[]>();

  readonly actionClicked = output<Name>();

  protected actionClick({ name }: ActionListItem<Name>): void {
    this.actionClicked.emit(name);
  }
}
