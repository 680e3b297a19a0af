import { inject } from '@angular/core';
import { untilLeft } from '@app/core/navigation/until-left';
import { okLatin } from '@app/core/utils/button-texts';
import { removeAllButNumbers } from '@app/core/utils/text';
import { AlertsService, codeInput } from '@app/shared/components/alerts/alerts.service';
import type { AlertValues } from '@app/shared/components/alerts/alerts.types';
import { LoaderControlService } from '@app/shared/components/loader/loader-control.service';
import type { SbpBankAnswer } from '../sbp.types';

const length = 6;

interface Question {
  readonly first: string;
  /** After a wrong code. */
  readonly again: string;
  readonly send: (code: string) => Promise<SbpBankAnswer | null>;
}

const codeOf = (values: AlertValues): string => removeAllButNumbers(values['code']);

/**
 * Asks for a code of the payment system itself until it is right or refused for good. Such codes aren't the bank's: nobody
 * reads them from an SMS, sends them again, or signs the customer out for wrong ones. Called where a component is created.
 */
export function systemCode(): (question: Question) => Promise<SbpBankAnswer | null | undefined> {
  const alerts = inject(AlertsService);
  const loader = inject(LoaderControlService);
  const here = untilLeft();

  const ask = async (text: string): Promise<string | undefined> => {
    const { role, values } = await here(
      alerts.ask({
        header: 'Подтверждение',
        subHeader: text,
        cssClass: 'inverted-accent',
        inputs: [
          { ...codeInput('Введите SMS-пароль'), attributes: { inputmode: 'numeric', maxlength: length, onInput } },
        ],
        buttons: [
          { text: 'Отмена', role: 'cancel' },
          { text: okLatin, role: 'sent', handler: (given: AlertValues) => codeOf(given).length === length },
        ],
      }),
    );
    return role === 'sent' && values ? codeOf(values) : undefined;
  };

  return async ({ first, again, send }) => {
    for (let text = first; ; text = again) {
      const code = await ask(text);
      if (!code) return undefined;
      const answer = await here(loader.during(send(code)));
      if (answer?.sbpRespCode !== 'I05020') return answer;
    }
  };
}

function onInput({ target }: Event): void {
  const input = target as HTMLInputElement;
  const digits = removeAllButNumbers(input.value);
  if (input.value !== digits) input.value = digits;
}
