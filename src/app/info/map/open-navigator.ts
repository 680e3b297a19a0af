import { navigatorApp } from '@app/platform/navigator';
import { positionOf } from '../distance';
import type { MapItem } from '../map.types';

/** Opens a navigation app of the phone with the route to the place. */
export function openNavigator(item: MapItem): void {
  const position = positionOf(item);
  if (!position) return;
  const [latitude, longitude] = position;
  navigatorApp.openRoute({ latitude, longitude, name: item.objname ?? '' }).catch((error: unknown) => {
    console.debug('Nobody led the way', error);
  });
}
