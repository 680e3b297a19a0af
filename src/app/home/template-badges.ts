import type { TemplateStatus } from '@app/documents/templates.types';

/** The marks of regular payments, and what they say to those who don't see them. */
export const templateBadges: Partial<Record<TemplateStatus, { readonly icon: string; readonly name: string }>> = {
  planed: { icon: 'replay', name: 'Регулярный платёж' },
  error: { icon: 'error2', name: 'Регулярный платёж приостановлен' },
};
