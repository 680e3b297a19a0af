import { Component, computed, input, output, resource } from '@angular/core';
import { LoadAgainComponent } from '@app/shared/components/load-again/load-again.component';
import { LoaderComponent } from '@app/shared/components/loader/loader.component';
import { ActionListComponent } from './action-list.component';

/** Entries of the bank's catalogue, asked for once. */
@Component({
  selector: 'app-ref-choice',
  imports: [ActionListComponent, LoadAgainComponent, LoaderComponent],
  template: `
    @if (entries.isLoading()) {
      <app-loader />
    } @else if (entries.hasValue()) {
      <action-list [items]="rows()" (actionClicked)="chosen.emit($event)" />
    } @else {
      <app-load-again (again)="entries.reload()" />
    }
  `,
  styles: `
    action-list {
      padding: 8px 0 32px;
    }
  `,
})
export class RefChoiceComponent<Entry extends { readonly title?: string }> {
  readonly load = input.required<() => Promise<readonly Entry[]>>();
  readonly icon = input.required<string>();

  readonly chosen = output<Entry>();

  protected readonly entries = resource({ params: this.load, loader: ({ params: load }) => load() });
  protected readonly rows = computed(() =>
    (this.entries.value() ?? []).map((entry) => ({
      name: entry,
      title: entry.title,
      icon: this.icon(),
      chevron: true,
    })),
  );
}
