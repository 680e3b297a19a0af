import type { PlanTemplate } from '@app/documents/templates.types';

/** What the page "favourites/plan" is opened with. */
export interface PlanTemplateState {
  id: string;
  /** A plan that has failed is entered anew, beginning with what it was. */
  resumeMode?: boolean;
  data?: PlanTemplate;
  /** When set, the success is shown on a page of its own, which is given this value. */
  redirect?: string;
}
