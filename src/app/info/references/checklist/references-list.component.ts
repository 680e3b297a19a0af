import { Component, computed, inject, signal } from '@angular/core';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ButtonBlockComponent } from '@app/shared/components/button-block/button-block.component';
import { FormCheckboxComponent } from '@app/shared/components/form-checkbox/form-checkbox.component';

interface ReferenceListEntry {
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
        [buttonDisabled]="!marked().size"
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
    app-form-checkbox {
      display: block;
      padding: 12px 16px;
      border-bottom: 1px solid var(--app-line);
    }
  `,
})
export class ReferencesListComponent {
  readonly #navigation = inject(NavigationService);

  readonly references = this.#navigation.state<{ references?: readonly ReferenceListEntry[] }>()?.references;
  protected readonly marked = signal<ReadonlySet<ReferenceListEntry>>(new Set());
  /** The beginning of a message to the bank. */
  protected readonly refText = computed(() => {
    const names = (this.references ?? []).filter((entry) => this.marked().has(entry)).map(({ name }) => name);
    return `Прошу подготовить мне ${names.length > 1 ? 'справки' : 'справку'}: ${names.join(', ')}`;
  });

  protected select(entry: ReferenceListEntry, marked: boolean): void {
    const others = [...this.marked()].filter((one) => one !== entry);
    this.marked.set(new Set(marked ? [...others, entry] : others));
  }

  protected requestReferences(): void {
    void this.#navigation.forward('chat', { refText: this.refText() });
  }
}
