import { navigatorApp } from '@app/platform/navigator';
import { positionOf } from '../distance';
import type { MapItem } from '../map.types';

/** Lets an app of the phone lead the way. */
export function openNavigator(item: MapItem): void {
  const position = positionOf(item);
  if (!position) return;
  const [latitude, longitude] = position;
  navigatorApp.openRoute({ latitude, longitude, name: item.objname ?? '' }).catch((error: unknown) => {
    console.debug('Nobody led the way', error);
  });
}
