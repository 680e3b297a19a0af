import { isSecureAddress } from '@app/platform/secure-address';

/**
 * Runs a script of another host in the app's page. It has the app's rights, so its address must be secure. `isThere`
 * tells whether the script has defined what is needed; if not, the call fails and can be tried again.
 */
export async function addScript(src: string, isThere: () => boolean): Promise<void> {
  if (isThere()) return;
  if (!isSecureAddress(src)) throw new Error('Insecure script');
  const script = document.createElement('script');
  script.src = src;
  script.async = true;
  const outcome = new Promise<Event>((resolve) => (script.onload = script.onerror = resolve as () => void));
  document.body.append(script);
  await outcome;
  if (isThere()) return;
  script.remove();
  throw new Error(`Nothing came from ${src}`);
}
