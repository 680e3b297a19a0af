const maxClockCorrectionSec = 5;

/** By the phone's clock, which goes on while the phone sleeps, and by the app's running time, which nobody can set. */
export interface Moment {
  readonly clock: number;
  readonly running: number;
}

export const now = (): Moment => ({ clock: Date.now(), running: performance.now() });

/** In seconds; endless when the phone's clock was set back since. */
export function timeSince({ clock, running }: Moment): number {
  const byClock = (Date.now() - clock) / 1000;
  return byClock < -maxClockCorrectionSec ? Infinity : Math.max(byClock, (performance.now() - running) / 1000);
}
