import { isSilent } from '@app/core/api/silent-errors';
import { failureText, isAnswer } from '@app/core/utils/errors';
import type { Attachment } from '../documents.types';

/** For each file that was sent, the id of its document. */
const owners = new WeakMap<Blob, string>();

export interface FilesFailure {
  readonly errorText: string;
  /** The error text of each file that the bank did not take. */
  readonly texts: readonly string[];
  /** An answer was lost: the bank may have a file that counts as missing. */
  readonly isUnclear: boolean;
}

/**
 * Sends the files of a document all at once, and after a failure those alone that are missing. `anew`: the document has
 * lost those it had. Fails with a `FilesFailure`.
 */
export async function sendFiles<File extends Attachment>(
  documentId: string,
  files: readonly File[],
  send: (file: File) => Promise<unknown>,
  anew = false,
): Promise<void> {
  const missing = files.filter(({ file }) => anew || owners.get(file) !== documentId);
  for (const { file } of missing) owners.delete(file);
  let isUnclear = false;
  const outcomes = await Promise.all(
    missing.map(async (one) => {
      try {
        // The bank may refuse in an ordinary answer.
        const answer = (await send(one)) as { errorText?: string; error?: { errorText?: string } } | null | undefined;
        const errorText = answer?.errorText || answer?.error?.errorText;
        if (errorText) throw { errorText };
        owners.set(one.file, documentId);
        return undefined;
      } catch (error) {
        if (isSilent(error)) throw error;
        isUnclear ||= !isAnswer(error);
        return `${one.name}: ${failureText(error)}`;
      }
    }),
  );
  const texts = outcomes.filter((text) => text !== undefined);
  if (texts.length) throw { errorText: texts.join('\n'), texts, isUnclear } satisfies FilesFailure;
}
