import { Geolocation } from '@capacitor/geolocation';
import { Observable } from 'rxjs';

export interface GeoPosition {
  readonly latitude: number;
  readonly longitude: number;
}

const settings = { enableHighAccuracy: true, timeout: 30_000, maximumAge: 600_000 };

export const geolocation = {
  async current(): Promise<GeoPosition> {
    return (await Geolocation.getCurrentPosition(settings)).coords;
  },

  /** Positions while somebody is subscribed; failed fixes are left out. */
  watch$: new Observable<GeoPosition>((subscriber) => {
    const id = Geolocation.watchPosition(settings, (position) => {
      if (position) subscriber.next(position.coords);
    });
    id.catch((error: unknown) => subscriber.error(error));
    return () => void id.then((it) => Geolocation.clearWatch({ id: it })).catch(() => undefined);
  }),
};
