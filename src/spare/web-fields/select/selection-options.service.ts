import { inject, Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { CustomerSession } from '@app/core/customer/customer-session';
import type { FieldConfig, SelectItem } from '@app/dynamic-forms/field-config.types';

@Injectable({ providedIn: 'root' })
export class SelectionOptionsService {
  /** The option picked last in any list, and the field of that list. */
  readonly SelectedOption = new BehaviorSubject<{ readonly item?: SelectItem; readonly config?: FieldConfig }>({});

  constructor() {
    inject(CustomerSession).ended$.subscribe(() => this.SelectedOption.next({}));
  }
}
