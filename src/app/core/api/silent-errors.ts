/** The customer signed out before the answer came. */
export const customerLeft = 'customerLeft';

/** The customer closed the prompt for the code. */
export const confirmCancel = 'confirmCancel';

/** The bank does not know this phone any more: the app is on its way to the login page. */
export const deviceIsNotRegistered = 'deviceIsNotRegistered';

/** The bank refused the order for good, and an alert has told the customer why. */
export const refusedForGood = 'refusedForGood';

/** Failures of flows that ended elsewhere: no screen has anything to say about them. */
export const silentErrors: readonly unknown[] = [
  'serviceModeEnabled',
  confirmCancel,
  'confirmLeftAttempts',
  customerLeft,
  deviceIsNotRegistered,
  refusedForGood,
];

/** Whether a failure needs no alert: it has had its own, or was the customer's choice. */
export function isSilent(error: unknown): boolean {
  return silentErrors.includes(error) || (error as { result?: unknown } | null)?.result === 'leftAttempts';
}
