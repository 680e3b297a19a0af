import { inject, signal } from '@angular/core';
import type { ClientInfo } from '@app/core/customer/user-data.types';
import { untilLeft } from '@app/core/navigation/until-left';
import { okLatin } from '@app/core/utils/button-texts';
import { failureText } from '@app/core/utils/errors';
import { AlertsService, codeInput } from '@app/core/alerts/alerts.service';
import type { AlertValues } from '@app/core/alerts/alerts.types';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { SbpService } from '../sbp.service';
import type { SbpBankAnswer, SbpBankRequest, SbpIdentifyAnswer } from '../sbp.types';

const codeLength = 6;

interface Change {
  readonly scenario?: 'delete';
  /** The reason why the system has sent no code; undefined when it has sent one. */
  readonly noCode: (sent: SbpIdentifyAnswer | null) => string | undefined;
  /** What the prompt asks, at first and after a wrong code. */
  readonly first: string;
  readonly again: string;
  readonly send: (
    proof: Pick<SbpBankRequest, 'sbpOtp' | 'sbpFpMessageId' | 'sbpControlValue'>,
  ) => Promise<SbpBankAnswer | null>;
  /** The text for the system's final refusal. */
  readonly refusal: (answer: SbpBankAnswer) => string;
  /** Tells of a request that failed. */
  readonly failed: (error: unknown) => Promise<void>;
}

/**
 * This bank as the one that senders are offered for the customer's phone. It is set and deleted by a code of the
 * payment system itself: nobody reads that from an SMS, sends it again, or signs the customer out for wrong ones. Each
 * page creates its own.
 */
export class DefaultBank {
  readonly #alerts = inject(AlertsService);
  readonly #loader = inject(LoaderControlService);
  readonly #sbp = inject(SbpService);
  readonly #here = untilLeft();

  readonly name = signal('');
  readonly phone = signal('');
  /** The system's answer, once it has agreed. */
  readonly result = signal<SbpBankAnswer | undefined>(undefined);

  describe(name: unknown, client: ClientInfo | undefined): void {
    this.name.set(String(name || 'Банк'));
    this.phone.set(`+7${client?.phone || '**********'}`);
  }

  /** Ends with a `result`, unless the customer has cancelled or has been told of a failure. */
  async change(change: Change): Promise<void> {
    try {
      const refusal = await this.#change(change);
      if (refusal) await this.#alerts.showErrorAlert(refusal);
    } catch (error) {
      await change.failed(error);
    }
  }

  async #change({ scenario, noCode, first, again, send, refusal }: Change): Promise<string | undefined> {
    const sent = await this.#wait(this.#sbp.identify({ scenario }));
    const reason = noCode(sent);
    if (reason) return reason;
    for (let sbpOtp = await this.#ask(first); sbpOtp; sbpOtp = await this.#ask(again)) {
      const answer = await this.#wait(
        send({ sbpOtp, sbpFpMessageId: sent?.fpMessageId, sbpControlValue: sent?.controlValue }),
      );
      // Nobody knows what the system has done.
      if (!answer?.sbpRespCode) return failureText(answer);
      if (answer.sbpRespCode === 'I05020') continue;
      if (answer.sbpRespCode !== 'I00000') return refusal(answer);
      this.result.set(answer);
      break;
    }
    return undefined;
  }

  async #ask(text: string): Promise<string | undefined> {
    const { role, values } = await this.#here(
      this.#alerts.ask({
        header: 'Подтверждение',
        subHeader: text,
        cssClass: 'inverted-accent',
        inputs: [codeInput('Введите SMS-пароль', codeLength)],
        buttons: [
          { text: 'Отмена', role: 'cancel' },
          { text: okLatin, role: 'sent', handler: ({ code }: AlertValues) => code?.length === codeLength },
        ],
      }),
    );
    return role === 'sent' ? values?.['code'] : undefined;
  }

  #wait<T>(request: Promise<T>): Promise<T> {
    return this.#here(this.#loader.during(request));
  }
}
