import { AppLauncher } from '@capacitor/app-launcher';
import { openOutside } from './browser';
import { isIos, isNativeBridgeAvailable } from './native';

export interface Destination {
  readonly latitude: number;
  readonly longitude: number;
  readonly name: string;
}

export const navigatorApp = {
  /** Android lets the customer choose an app; on an iPhone the first that is there leads the way. */
  async openRoute({ latitude, longitude, name }: Destination): Promise<void> {
    const point = `${latitude},${longitude}`;
    const routeInBrowser = `https://yandex.ru/maps/?rtext=~${point}`;
    if (!isNativeBridgeAvailable()) await openOutside(routeInBrowser);
    else if (isIos()) {
      const apps = [
        `yandexnavi://build_route_on_map?lat_to=${latitude}&lon_to=${longitude}`,
        `yandexmaps://maps.yandex.ru/?rtext=~${point}`,
      ];
      for (const url of apps) {
        if ((await AppLauncher.canOpenUrl({ url })).value) return void (await openOutside(url));
      }
      await openOutside(`maps://?daddr=${point}`);
    } else {
      const found = await openOutside(`geo:${point}?q=${point}(${encodeURIComponent(name)})`);
      if (!found) await openOutside(routeInBrowser);
    }
  },
};
