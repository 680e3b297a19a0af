import type { AttachedFile, FieldConfig } from '../field-config.types';

export type Formats = FieldConfig['attachment']['fileAvailableExpansion'];

/** Whether a file of this name may be attached. It needs an ending. */
export function hasFormat(name: string, formats: Formats): boolean {
  const ending = /\.([^.]+)$/.exec(name)?.[1];
  if (!ending || !formats?.length) return !!ending;
  const listed = typeof formats === 'string' ? usual(formats) : formats.map(usual);
  return listed.includes(usual(ending));
}

/** An iPhone names its pictures "IMG_0412.jpeg" and "IMG_0413.PNG". */
const usual = (ending: string): string => ending.toLowerCase().replaceAll('jpeg', 'jpg');

export const attached = (file: File): AttachedFile => ({ name: file.name, file });

/** @spare */
export const isPicked = ({ file }: AttachedFile): boolean => file instanceof Blob;

/** The size of the picked files. Those that the bank has stored already don't count. */
export const pickedKilobytes = (files: readonly AttachedFile[]): number =>
  files.reduce((sum, { file }) => sum + (file instanceof Blob ? file.size : 0), 0) / 1024;
