import { device } from '@app/platform/device';
import { isAndroid } from '@app/platform/native';
import { safeArea } from '@app/platform/safe-area';

/** The iPhone SE of 2020 and of 2022. */
const withHomeButton = ['iPhone12,8', 'iPhone14,6'];
const iPhoneX = ['iPhone10,3', 'iPhone10,6'];

/** The iPhone X, and every later one without a home button, also those yet to come. */
export function isNotched(model: string): boolean {
  const generation = Number(/^iPhone(\d+),/.exec(model)?.[1]);
  return generation > 10 ? !withHomeButton.includes(model) : iPhoneX.includes(model);
}

/** How the phone's own bars cut into the page. The theme's sizes depend on these flags. */
export interface LayoutMarks {
  readonly iphoneX: boolean;
  /** Android above 14 draws the app under its bars. */
  readonly android15: boolean;
}

export async function detectLayout(): Promise<LayoutMarks> {
  const { model, osVersion } = await device.info();
  const android15 = isAndroid() && Number(osVersion) > 14;
  if (android15) void measureNavigationBar();
  return { iphoneX: isNotched(model), android15 };
}

async function measureNavigationBar(): Promise<void> {
  const pixels = Math.round((await safeArea.navigationBarHeight()) / devicePixelRatio);
  document.documentElement.style.setProperty('--navi-bar-height', `${pixels}px`);
}
