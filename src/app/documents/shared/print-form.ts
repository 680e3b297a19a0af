import { inject } from '@angular/core';
import { Interruptions } from '@app/core/navigation/interruptions';
import { untilLeft } from '@app/core/navigation/until-left';
import { AttachmentService } from '@app/core/utils/attachment.service';
import { DocumentService } from '@app/documents/document.service';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { oneAtATime } from '@app/core/loader/one-at-a-time';

interface Options {
  /** False: the customer can go on while the form is on its way. */
  readonly loader?: boolean;
  /** What the button below a failure says. */
  readonly button?: string;
}

/**
 * Opens the print form of a document, or tells why not. Called where a component is created:
 * `readonly #print = printForm();` and then `this.#print(id, 'statement.pdf')`.
 */
export function printForm({ loader = true, button }: Options = {}): (id: string, fileName: string) => Promise<void> {
  const alerts = inject(AlertsService);
  const attachments = inject(AttachmentService);
  const documents = inject(DocumentService);
  const here = untilLeft();
  const interruptions = inject(Interruptions);
  const loaderControl = inject(LoaderControlService);
  const whenFree = (): Promise<boolean> => interruptions.whenFree();
  return oneAtATime(async (id, fileName) => {
    try {
      const asked = documents.getDocPdf(id);
      if (loader) await here(loaderControl.during(asked));
      // With an order in doubt the customer isn't free before he leaves, and may want to read again what he has signed.
      else if (!interruptions.canNavByDeeplink()) await here(asked);
      // Who has gone on to sign meanwhile is neither interrupted by the form nor told that it has failed. After the lock
      // has fallen nothing opens.
      else if (!(await here(asked.then(whenFree, whenFree)))) return;
      await attachments.extractAttachment(await asked, fileName, 'pdf');
    } catch (error) {
      await alerts.showFailure(error, button);
    }
  });
}
