import { device } from '@app/platform/device';
import { isAndroid } from '@app/platform/native';
import { safeArea } from '@app/platform/safe-area';

const notched = new Set([
  'iPhone16,2',
  'iPhone16,1',
  'iPhone15,5',
  'iPhone15,4',
  'iPhone15,3',
  'iPhone15,2',
  'iPhone14,8',
  'iPhone14,7',
  'iPhone14,3',
  'iPhone14,2',
  'iPhone14,5',
  'iPhone14,4',
  'iPhone13,1',
  'iPhone13,2',
  'iPhone13,3',
  'iPhone13,4',
  'iPhone12,5',
  'iPhone12,3',
  'iPhone12,1',
  'iPhone11,6',
  'iPhone11,2',
  'iPhone11,8',
  'iPhone10,6',
  'iPhone10,3',
]);

/** How the phone's own bars cut into the page; the theme's sizes hang on the marks. */
export interface LayoutMarks {
  readonly iphoneX: boolean;
  /** Android above 14 draws the app under its bars. */
  readonly android15: boolean;
}

export async function detectLayout(): Promise<LayoutMarks> {
  const { model, osVersion } = await device.info();
  const android15 = isAndroid() && Number(osVersion) > 14;
  if (android15) void measureNavigationBar();
  return { iphoneX: notched.has(model), android15 };
}

async function measureNavigationBar(): Promise<void> {
  const pixels = Math.round((await safeArea.navigationBarHeight()) / devicePixelRatio);
  document.documentElement.style.setProperty('--navi-bar-height', `${pixels}px`);
}
