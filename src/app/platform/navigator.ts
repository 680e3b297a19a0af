import { AppLauncher } from '@capacitor/app-launcher';
import { openOutside } from './browser';
import { isIos, isNativeBridgeAvailable } from './native';

export interface Destination {
  readonly latitude: number;
  readonly longitude: number;
  readonly name: string;
}

export interface RouteApp {
  readonly name: string;
  readonly url: string;
}

export const navigatorApp = {
  /** Of several apps the customer chooses one: Android asks him by itself, on an iPhone `choose` does. */
  async openRoute(
    { latitude, longitude, name }: Destination,
    choose: (apps: readonly RouteApp[]) => Promise<RouteApp | undefined>,
  ): Promise<void> {
    const point = `${latitude},${longitude}`;
    const routeInBrowser = `https://yandex.ru/maps/?rtext=~${point}`;
    if (!isNativeBridgeAvailable()) await openOutside(routeInBrowser);
    else if (isIos()) {
      const apps: RouteApp[] = [
        { name: 'Яндекс Навигатор', url: `yandexnavi://build_route_on_map?lat_to=${latitude}&lon_to=${longitude}` },
        { name: 'Яндекс Карты', url: `yandexmaps://maps.yandex.ru/?rtext=~${point}` },
        { name: 'Карты', url: `maps://?daddr=${point}` },
      ];
      const answers = await Promise.all(apps.map(({ url }) => AppLauncher.canOpenUrl({ url })));
      const installed = apps.filter((_, at) => answers[at]?.value);
      const app = installed.length > 1 ? await choose(installed) : (installed[0] ?? { url: routeInBrowser });
      if (app) await openOutside(app.url);
    } else {
      const found = await openOutside(`geo:${point}?q=${point}(${encodeURIComponent(name)})`);
      if (!found) await openOutside(routeInBrowser);
    }
  },
};
