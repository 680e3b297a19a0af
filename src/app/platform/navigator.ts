import { registerPlugin } from '@capacitor/core';
import { openOutside } from './browser';

export interface Destination {
  readonly latitude: number;
  readonly longitude: number;
  readonly name: string;
}

interface NavigatorPlugin {
  /** Lets the customer choose when several apps can lead the way. */
  navigate(options: Destination & { header: string; cancel: string }): Promise<void>;
}

const Navigator = registerPlugin<NavigatorPlugin>('Navigator', {
  web: {
    navigate: async ({ latitude, longitude }: Destination) => {
      await openOutside(`https://yandex.ru/maps/?rtext=~${latitude},${longitude}`);
    },
  },
});

export const navigatorApp = {
  openRoute: (to: Destination): Promise<void> =>
    Navigator.navigate({ ...to, header: 'Выберите приложение', cancel: 'Отмена' }),
};
