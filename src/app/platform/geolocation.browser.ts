import { BehaviorSubject, type Subscription } from 'rxjs';
import type { GeoPosition } from './geolocation';

type Found = (position: { coords: GeoPosition }) => void;

/** Where the played phone is: at first among the offices of the demo bank. */
export const place$ = new BehaviorSubject<GeoPosition | undefined>({ latitude: 55.7571, longitude: 37.631 });

const watches: Subscription[] = [];

/** In place of the browser's own, which tells where the tester sits. */
export const geolocationInBrowser = {
  getCurrentPosition(found: Found, failed: (error: Error) => void): void {
    const coords = place$.value;
    if (coords) found({ coords });
    else failed(new Error('no position'));
  },

  watchPosition: (found: Found): number => watches.push(place$.subscribe((coords) => coords && found({ coords }))) - 1,

  clearWatch: (id: number): void => watches[id]?.unsubscribe(),
};
