import { computed } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { controlSignals } from '@app/core/forms/control-signals';

/** The form of a page that only asks for a tick at the bank's rules. Each page creates its own. */
export class RulesForm {
  readonly form = new FormGroup({ agreeRules: new FormControl(false) });
  readonly #state = controlSignals(this.form);

  readonly ticked = computed(() => !!this.#state.value().agreeRules);
  /** Also where the bank has no rules. */
  readonly accepted = this.#state.valid;
}
