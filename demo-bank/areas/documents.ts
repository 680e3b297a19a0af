import type { Area } from '../core/area.ts';

/** Documents by id, their print, attachments, e-mail and limits. */
export const documents: Area = () => {};
