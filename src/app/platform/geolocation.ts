import { Geolocation } from '@capacitor/geolocation';
import { Observable } from 'rxjs';
import { isNativeBridgeAvailable } from './native';

export interface GeoPosition {
  readonly latitude: number;
  readonly longitude: number;
}

const settings = {
  enableHighAccuracy: true,
  timeout: 30_000,
  maximumAge: 600_000,
  // Between two fixes; without it Android waits as long as the time-out.
  interval: 5_000,
};

/** A phone ends a watch whose first fix takes longer than its time-out, as indoors. Nobody looks at the map for a day. */
const watching = { ...settings, timeout: 86_400_000 };

/** What may be watched without a question: who allows only a rough position isn't asked for a better one. */
async function allowed(): Promise<typeof settings> {
  if (!isNativeBridgeAvailable()) return watching;
  const { location, coarseLocation } = await Geolocation.checkPermissions();
  if (coarseLocation !== 'granted') throw new Error('The position may not be watched');
  return { ...watching, enableHighAccuracy: location === 'granted' };
}

export const geolocation = {
  /** Asks for the permission if need be. */
  async current(): Promise<GeoPosition> {
    return (await Geolocation.getCurrentPosition(settings)).coords;
  },

  /**
   * Positions while somebody is subscribed; failed fixes are left out. Fails where the permission is missing, and never
   * asks for it: Android confuses the answers to two such questions.
   */
  watch$: new Observable<GeoPosition>((subscriber) => {
    const id = allowed().then((options) =>
      Geolocation.watchPosition(options, (position) => {
        if (position) subscriber.next(position.coords);
      }),
    );
    id.catch((error: unknown) => subscriber.error(error));
    return () => void id.then((it) => Geolocation.clearWatch({ id: it })).catch(() => undefined);
  }),
};
