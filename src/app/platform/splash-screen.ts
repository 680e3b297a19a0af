import { SplashScreen } from '@capacitor/splash-screen';

export const splashScreen = {
  hide: (): Promise<void> => SplashScreen.hide(),
};
