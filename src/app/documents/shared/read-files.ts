import { inject } from '@angular/core';
import { AlertsService } from '@app/core/alerts/alerts.service';
import { LoaderControlService } from '@app/core/loader/loader-control.service';
import { untilLeft } from '@app/core/navigation/until-left';
import { isNativeBridgeAvailable } from '@app/platform/native';
import type { Attachment } from '../documents.types';

/** The phone's client holds a file some twenty times over as it sends it: with a larger one the app would end. */
const maxMegabytesOnPhone = 20;

/**
 * Reads the files that the customer has picked, so that they can be sent later whatever becomes of them: on a phone they
 * may lie with another app, a cloud's for instance, which lends them for a short time. Delivers those that can be read,
 * and tells him of the others. Called where a component is created: `readonly #read = readFiles();`
 */
export function readFiles(): (files: readonly File[]) => Promise<Attachment[]> {
  const alerts = inject(AlertsService);
  const here = untilLeft();
  const loader = inject(LoaderControlService);

  /** The file in memory, or why it isn't. */
  const read = async (file: File): Promise<Attachment | string> => {
    const { name, size, type } = file;
    if (isNativeBridgeAvailable() && size > maxMegabytesOnPhone * 2 ** 20)
      return `${name}: Файл больше ${maxMegabytesOnPhone} МБ`;
    // The other app may first have to fetch it, and may never end.
    const late = new Promise<never>((_, reject) => setTimeout(reject, loader.loaderTimer));
    try {
      return { name, file: new Blob([await Promise.race([file.arrayBuffer(), late])], { type }) };
    } catch {
      return `${name}: Файл не читается. Сохраните его на телефоне и приложите ещё раз.`;
    }
  };

  return async (files) => {
    if (!files.length) return [];
    const outcomes = await here(loader.during(Promise.all(files.map(read))));
    const problems = outcomes.filter((one) => typeof one === 'string');
    if (problems.length) {
      await alerts.showErrorAlert(problems.join('\n'));
      await here(alerts.closed());
    }
    return outcomes.filter((one) => typeof one !== 'string');
  };
}
