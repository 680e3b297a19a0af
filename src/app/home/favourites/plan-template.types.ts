import type { PlanTemplate } from '@app/documents/templates.types';

/** What the page "favourites/plan" is opened with. */
export interface PlanTemplateState {
  id: string;
  /** A plan that has failed is entered anew, beginning with what it was. */
  resumeMode?: boolean;
  data?: PlanTemplate;
  /** Set: the success has a page of its own, which hands this on. */
  redirect?: string;
}
