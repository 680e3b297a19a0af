import { Component, computed, inject, signal } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { FormCheckboxComponent } from '@app/shared/components/form-checkbox/form-checkbox.component';

export interface ReferenceListEntry {
  readonly name?: string;
}

/** The customer marks references, and asks for them in the chat. */
@Component({
  selector: 'app-references-list',
  imports: [ButtonBlockComponent, FormCheckboxComponent],
  template: `
    @if (references) {
      <app-button-block
        buttonText="Запросить"
        footerShadow
        height100
        [buttonDisabled]="!requestReady()"
        (buttonClicked)="requestReferences()"
      >
        @for (entry of references; track entry) {
          <app-form-checkbox
            [option]="entry.name"
            [booleanValue]="marked().has(entry)"
            (checked)="select(entry, $event)"
          />
        }
      </app-button-block>
    }
  `,
  styles: `
    app-form-checkbox:first-child {
      margin-top: 8px;
    }
    app-form-checkbox {
      /* the box and its name fill the row, so that all of it takes the tap */
      --app-target: 56px;
      --app-type-note: var(--app-type-body);

      margin: 0 16px;
      border-bottom: 1px solid var(--app-line);
    }
  `,
})
export class ReferencesListComponent {
  readonly #navigation = inject(NavigationService);

  readonly references = this.#navigation.state<'other/references'>()?.references;
  protected readonly marked = signal<ReadonlySet<ReferenceListEntry>>(new Set());
  protected readonly requestReady = computed(() => this.marked().size > 0);
  /** The beginning of a message to the bank. */
  protected readonly refText = computed(() => {
    const names = (this.references ?? []).filter((entry) => this.marked().has(entry)).map(({ name }) => name);
    return (
      (names.length > 1 ? 'Прошу подготовить мне справки: ' : 'Прошу подготовить мне справку: ') + names.join(', ')
    );
  });

  protected select(entry: ReferenceListEntry, marked: boolean): void {
    const others = [...this.marked()].filter((one) => one !== entry);
    this.marked.set(new Set(marked ? [...others, entry] : others));
  }

  protected requestReferences(): void {
    void this.#navigation.forward('chat', { refText: this.refText() });
  }
}
