import type { AttachedFile, FieldConfig } from '../field-config.types';

export type Formats = FieldConfig['attachment']['fileAvailableExpansion'];

/** Whether a file of this name may be attached. It needs an ending, and the letter case counts. */
export function hasFormat(name: string, formats: Formats): boolean {
  const ending = /\.([^.]+)$/.exec(name)?.[1];
  return !!ending && (!formats?.length || formats.includes(ending));
}

export const attached = (file: File): AttachedFile => ({ name: file.name, file });

/** @spare */
export const isPicked = ({ file }: AttachedFile): boolean => file instanceof Blob;

/** The size of the picked files. Those that the bank has stored already don't count. */
export const pickedKilobytes = (files: readonly AttachedFile[]): number =>
  files.reduce((sum, { file }) => sum + (file instanceof Blob ? file.size : 0), 0) / 1024;
