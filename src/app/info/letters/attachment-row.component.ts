import { booleanAttribute, Component, input, output } from '@angular/core';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { FileTypePipe } from '@app/shared/pipes/file-type.pipe';

/** A file of a letter: one to open, or one that can still be taken out. */
@Component({
  selector: 'app-attachment-row',
  imports: [FileTypePipe, SvgIconComponent],
  template: `
    <app-svg-icon icon="attachment" />
    <small>{{ name() | fileType }}</small>
    @if (removable()) {
      <span class="name">{{ name() }}</span>
      <button type="button" class="remove" [attr.aria-label]="'Удалить ' + name()" (click)="removed.emit()">
        <app-svg-icon icon="delete" />
      </button>
    } @else {
      <button type="button" class="name" (click)="opened.emit()">{{ name() }}</button>
    }
  `,
  styles: `
    :host {
      position: relative;
      display: grid;
      grid-template-columns: 24px calc(40 * var(--app-letter-px)) 1fr auto;
      gap: 12px;
      align-items: center;
      min-height: 56px;
      padding: 0 16px;
      border-top: 1px solid var(--app-line);
      color: var(--app-green);
    }
    small {
      overflow: hidden;
      color: var(--app-ink-2);
      font: var(--app-type-small);
      text-overflow: ellipsis;
      text-transform: uppercase;
    }
    .name {
      overflow: hidden;
      min-height: var(--app-target);
      padding: 0;
      background: none;
      color: var(--app-green-text);
      font: var(--app-type-body);
      line-height: var(--app-target);
      text-align: start;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
    /* the whole row opens the file */
    button.name::after {
      position: absolute;
      inset: 0;
      content: '';
    }
    span.name {
      color: var(--app-ink);
    }
    .remove {
      display: grid;
      place-items: center;
      width: var(--app-target);
      height: var(--app-target);
      margin-inline-end: -10px;
      padding: 0;
      background: none;
      color: var(--app-red);
    }
  `,
})
export class AttachmentRowComponent {
  readonly name = input.required<string>();
  readonly removable = input(false, { transform: booleanAttribute });

  readonly opened = output<void>();
  readonly removed = output<void>();
}
