import type { ActionSheetController } from '@app/core/navigation/overlay-controllers';
import { oneAtATime } from '@app/core/loader/one-at-a-time';
import { navigatorApp, type RouteApp } from '@app/platform/navigator';
import { positionOf } from '../distance';
import type { MapItem } from '../map.types';

/** Opens a navigation app of the phone with the route to the place. */
export const openNavigator = oneAtATime(async (item: MapItem, sheets: ActionSheetController): Promise<void> => {
  const position = positionOf(item);
  if (!position) return;
  const [latitude, longitude] = position;
  const choose = async (apps: readonly RouteApp[]): Promise<RouteApp | undefined> => {
    const sheet = await sheets.create({
      header: 'Выберите приложение',
      buttons: [...apps.map((app) => ({ text: app.name, data: app })), { text: 'Отмена', role: 'cancel' }],
    });
    await sheet.present();
    return (await sheet.onWillDismiss<RouteApp>()).data;
  };
  await navigatorApp
    .openRoute({ latitude, longitude, name: item.objname ?? '' }, choose)
    .catch((error: unknown) => console.debug('Nobody led the way', error));
});
