import type { Injector } from '@angular/core';
import { ToastController } from '@ionic/angular/toast-controller';
import { visiblePages } from './covered';
import { marked } from './marks';
import { NavigationService } from './navigation.service';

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

/** The one place that makes toasts. What a customer's screen has to say never shows over the lock. */
export async function presentToast(
  injector: Injector,
  { text, kind, duration = 3000, button, onPinPage = false }: Toast,
): Promise<void> {
  const navigation = injector.get(NavigationService);
  const anchor = onPinPage ? marked('toast-below') : `${visiblePages} ${marked('toast-above')}`;
  const toast = await injector.get(ToastController).create({
    message: text,
    duration,
    cssClass: `toast-${kind}`,
    buttons: button ? [{ text: button, role: 'cancel' }] : [],
    position: onPinPage ? 'top' : 'bottom',
    positionAnchor: document.querySelector<HTMLElement>(anchor) ?? undefined,
  });
  const fits = navigation.current() === 'pin' ? onPinPage : !onPinPage && !navigation.locked();
  if (fits) await toast.present();
  else toast.remove();
}
