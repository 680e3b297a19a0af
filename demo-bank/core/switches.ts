import { ServerSettingKeys } from '../../src/app/core/settings/server-setting-keys.ts';

/** Values that aren't simply on. */
const values: Record<string, string | number | boolean> = {
  'OTHER/MESSAGE_ABOUT_NO_PRODUCTS/ENABLE': '0',
  'OTHER/MESSAGE_ABOUT_NO_PRODUCTS/TEXT': 'У вас пока нет продуктов банка',
  'ATTACH/MAX_TOTAL_SIZE': '10',
  'ATTACH/FILESIZE_UNIT': 'MB',
  'CMS/CMS_URL_COCKPIT': '',
  'IQCHANNELS/URL': '',
};

/** The bank's switches at the start: everything is on. */
export const switches: Record<string, string | number | boolean> = Object.fromEntries(
  Object.values(ServerSettingKeys)
    .flat()
    .map((key) => [key, values[key] ?? 'true']),
);
