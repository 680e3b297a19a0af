import type { MapItem, MapPosition } from './map.types';

const earthRadius = 6_371_008;
const radians = (degrees: number): number => (degrees * Math.PI) / 180;

/** Metres along the surface. */
export function distanceBetween([lat1, lon1]: MapPosition, [lat2, lon2]: MapPosition): number {
  const [north, east] = [radians(lat2 - lat1) / 2, radians(lon2 - lon1) / 2];
  const half = Math.sin(north) ** 2 + Math.cos(radians(lat1)) * Math.cos(radians(lat2)) * Math.sin(east) ** 2;
  return 2 * earthRadius * Math.asin(Math.min(1, Math.sqrt(half)));
}

/** Nothing for a place whose coordinates can't be read. */
export function positionOf({ latitude, longitude }: MapItem): MapPosition | undefined {
  const read = (degrees: unknown): number => (String(degrees ?? '').trim() ? Number(degrees) : NaN);
  const [lat, lon] = [read(latitude), read(longitude)];
  return Math.abs(lat) <= 90 && Math.abs(lon) <= 180 ? [lat, lon] : undefined;
}
