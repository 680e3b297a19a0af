/** Lets journeys and testers play the phone. */
export function playPhone(): Promise<void> {
  return Promise.resolve();
}
