import type ymaps from 'yandex-maps';
import { addScript } from '@app/core/utils/add-script';
import { environment } from '@env';

type MapApi = typeof ymaps;

/** The outside map service. Its script is loaded by the page that needs it. */
export const mapApi = (): MapApi => (window as unknown as { ymaps: MapApi }).ymaps;

export async function loadMapApi(): Promise<void> {
  await addScript(environment.mapScriptUrl, () => !!mapApi());
  await mapApi().ready();
}
