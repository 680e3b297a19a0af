import { Component, computed, input, output } from '@angular/core';
import { SvgIconComponent } from '@app/shared/components/svg-icon/svg-icon.component';
import { ConformToMaskPipe } from '@app/shared/pipes/conform-to-mask.pipe';
import type { IdentityDocType, PayerDocument, PayerDocumentGroup } from '../invoices.types';

const icons: Readonly<Record<string, string | undefined>> = {
  'Штрафы ГИБДД': 'car',
  ЖКХ: 'home',
  'Налоги ФНС': 'credit',
  'Пени и штрафы ФССП': 'description',
  Прочее: 'business-center',
};

/** The customer's documents of one kind, or the types of them that he can add. */
@Component({
  selector: 'app-invoices-docs-group',
  imports: [ConformToMaskPipe, SvgIconComponent],
  template: `
    <h3><app-svg-icon [icon]="icon()" /> {{ group().name }}</h3>
    @for (item of group().docs; track $index) {
      <button type="button" (click)="selectDoc.emit(item)">
        <span>
          {{ item.name }}
          @if (numberOf(item); as number) {
            №&nbsp;{{ number | conformToMask: item.mask }}
          }
        </span>
        <app-svg-icon icon="back" />
      </button>
    }
  `,
  styles: `
    :host {
      display: block;
      overflow: hidden;
      border-radius: var(--app-radius-m);
      background: var(--app-paper);
      box-shadow: var(--app-shadow-card);
    }
    h3 {
      display: flex;
      gap: 16px;
      align-items: center;
      margin: 0;
      padding: 16px 16px 8px;
      font: var(--app-type-title);
    }
    h3 app-svg-icon {
      color: var(--app-green);
    }
    button {
      display: flex;
      gap: 12px;
      align-items: center;
      width: 100%;
      min-height: 56px;
      margin: 0;
      padding: 8px 16px 8px 56px;
      border: 0;
      background: none;
      color: inherit;
      font: var(--app-type-body);
      text-align: start;
    }
    button + button {
      border-top: 1px solid var(--app-line);
    }
    span {
      flex: 1;
      min-width: 0;
      overflow-wrap: anywhere;
    }
    button app-svg-icon {
      --icon-size: 16px;

      color: var(--app-ink-3);
      transform: scaleX(-1);
    }
  `,
})
export class InvoicesDocsGroupComponent<T extends PayerDocument | IdentityDocType> {
  readonly group = input.required<PayerDocumentGroup<T>>();
  readonly selectDoc = output<T>();

  protected readonly icon = computed(() => icons[this.group().name] ?? 'credit');

  protected numberOf(item: PayerDocument | IdentityDocType): string | undefined {
    return item.type ? undefined : item.docNumber;
  }
}
