/** The customer signed out before the answer came. */
export const customerLeft = 'customerLeft';

/** The customer closed the prompt for the code. */
export const confirmCancel = 'confirmCancel';

/** Failures of flows that ended elsewhere: no screen has anything to say about them. */
export const silentErrors: readonly unknown[] = [
  'serviceModeEnabled',
  confirmCancel,
  'confirmLeftAttempts',
  customerLeft,
];
