import {
  Directive,
  effect,
  inject,
  input,
  inputBinding,
  PendingTasks,
  reflectComponentType,
  type Type,
  untracked,
  ViewContainerRef,
} from '@angular/core';
import type { FormGroup } from '@angular/forms';
import type { Subject } from 'rxjs';
import type { ComponentType, FieldConfig, FormEvent } from '../field-config.types';
import type { FieldComponent } from './component-registry';

/** Creates the component for a field's configuration at the place of the directive. */
@Directive()
export abstract class FieldHost {
  readonly #place = inject(ViewContainerRef);
  readonly #tasks = inject(PendingTasks);

  readonly config = input.required<FieldConfig>();
  readonly formGroup = input.required<FormGroup>();
  readonly eventSubject = input<Subject<FormEvent>>();

  /** Only a host on the page sets the field's `nativeElement`: an element in the step editor goes when that closes. */
  protected readonly isOnPage: boolean = false;

  constructor() {
    effect((replaced) => {
      const config = this.config();
      let isWanted = true;
      replaced(() => {
        isWanted = false;
        this.#place.clear();
      });
      // As a task, so that a field that fails is reported and doesn't take the whole page with it.
      untracked(() =>
        this.#tasks.run(async () => {
          const found = this.componentOf(config.component.type);
          const component = typeof found === 'object' ? await found.load() : found;
          if (component && isWanted) this.#create(component, config);
        }),
      );
    });
  }

  protected abstract componentOf(type: ComponentType): FieldComponent | undefined;

  /** A component gets only the inputs that it has. */
  #create(component: Type<unknown>, config: FieldConfig): void {
    const given = { config: () => config, formGroup: this.formGroup, eventSubject: this.eventSubject };
    const known = new Set(reflectComponentType(component)?.inputs.map(({ templateName }) => templateName));
    const bindings = Object.entries(given)
      .filter(([name]) => known.has(name))
      .map(([name, value]) => inputBinding(name, value));
    const { location } = this.#place.createComponent(component, { bindings });
    if (this.isOnPage) config.nativeElement = location.nativeElement as HTMLElement;
  }
}
