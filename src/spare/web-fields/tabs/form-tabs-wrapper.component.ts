/*
 * Draws a field's coded items as a strip of tabs and turns a tab's position back into a code. The
 * position flows down from `chosenIndex()`, where a negative one becomes null for the strip. A
 * selected tab comes back as an index, and `write()` gets the code at that index, or undefined if
 * no item stands there.
 */
import { Component } from '@angular/core';
import type { CodedItem } from '@app/dynamic-forms/field-config.types';
import { CodedFieldComponent } from '@app/dynamic-forms/engine/coded-field';
import { TabComponent } from '../../kit/tab.component';
import { TabsComponent } from '../../kit/tabs.component';
import { TranslatePipe } from '../../kit/translate';

/** A choice of one code from a strip of tabs. */
@Component({
  selector: 'app-form-tabs-wrapper',
  imports: [TabComponent, TabsComponent, TranslatePipe],
  template: `
    @if (config().tabs.caption; as caption) {
      <h3>{{ caption | translate }}</h3>
    }
    <app-tabs
      [currentIndex]="chosenIndex() < 0 ? null : chosenIndex()"
      [disabled]="locked()"
      (selectTab)="write(items()[$event]?.code)"
    >
      @for (item of items(); track item.code) {
        <app-tab [label]="item.caption" />
      }
    </app-tabs>
  `,
  styleUrl: '../field-heading.css',
})
export class FormTabsWrapperComponent extends CodedFieldComponent {
  items(): readonly CodedItem[] {
    return this.config().tabs.items();
  }
}
