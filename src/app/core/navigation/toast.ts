import type { Injector } from '@angular/core';
import { ToastController } from '@ionic/angular/toast-controller';
import { visiblePages } from './covered';
import { marked } from './marks';
import { NavigationService } from './navigation.service';
import { frontOverlay } from './overlays';

export interface Toast {
  readonly text: string;
  readonly kind: 'success' | 'warning' | 'error';
  /** In ms. */
  readonly duration?: number;
  /** The text of a button that closes it. */
  readonly button?: string;
  /** Meant for the PIN page, where it stands below the title. */
  readonly onPinPage?: boolean;
}

/** What no toast lies on: the foot of a page and the app's buttons. Rows and links scroll away from below it. */
const footOfPage = `${visiblePages} :is(footer, ${marked('button')}, ${marked('toast-above')})`;

/** Between a toast and what it stands above: what Ionic leaves below it. */
const gapPx = 8;

/** A toast doesn't rise into the header. */
const headerPx = 56;

/**
 * Keeps a toast above the buttons at the foot of the page or window in view. Looks anew in each frame, since another
 * page, step or window may come meanwhile, or the keyboard. Once it leaves, nothing calls it back into view.
 */
function standAbove(toast: HTMLIonToastElement): void {
  let leaves = false;
  void toast.onWillDismiss().then(() => (leaves = true));
  const look = (): void => {
    if (leaves || !toast.isConnected) return;
    const height = toast.shadowRoot!.querySelector('.toast-wrapper')!.clientHeight + gapPx;
    const boxes = [...(frontOverlay()?.querySelectorAll('footer, button') ?? document.querySelectorAll(footOfPage))]
      .map((element) => element.getBoundingClientRect())
      .sort((one, other) => other.top - one.top);
    let foot = innerHeight;
    for (const box of boxes) {
      const isBelow = box.height && box.top < foot && box.bottom > foot - height;
      if (isBelow && box.top - height >= headerPx) foot = box.top;
    }
    toast.style.setProperty('--foot', `${innerHeight - foot}px`);
    requestAnimationFrame(look);
  };
  look();
}

/** Whether the phone's text is so large that a button would leave the words no room beside it. */
const isCrowded = (): boolean => innerWidth < 12 * parseFloat(getComputedStyle(document.body).lineHeight);

/** The one place that makes toasts. What a customer's screen has to say never shows over the lock. */
export async function presentToast(
  injector: Injector,
  { text, kind, duration = 3000, button, onPinPage = false }: Toast,
): Promise<void> {
  const navigation = injector.get(NavigationService);
  const toast = await injector.get(ToastController).create({
    message: text,
    duration,
    // The other look slides in over the buttons that the toast stands above, and out again over them.
    mode: 'md',
    cssClass: `toast-${kind}`,
    buttons: button ? [{ text: button, role: 'cancel' }] : [],
    layout: button && isCrowded() ? 'stacked' : 'baseline',
    position: onPinPage ? 'top' : 'bottom',
    positionAnchor: (onPinPage && document.querySelector<HTMLElement>(marked('toast-below'))) || undefined,
  });
  const fits = navigation.current() === 'pin' ? onPinPage : !onPinPage && !navigation.locked();
  if (!fits) return toast.remove();
  if (!onPinPage) standAbove(toast);
  await toast.present();
}
