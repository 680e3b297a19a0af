import { isNativeBridgeAvailable } from './native';

/** A phone enlarges the page when a small field is tapped, and its shell takes away the pinch that would undo it. */
export function fixPageScale(): void {
  const viewport = document.querySelector<HTMLMetaElement>('meta[name="viewport"]');
  if (viewport && isNativeBridgeAvailable()) viewport.content += ', maximum-scale=1, user-scalable=no';
}
