import { formatLongDate, twoDigits } from '../utils/dates';
import { folded } from '../utils/text';
import { groupBy } from '../utils/values';
import type { PushEntry } from '@app/platform/push';
import type { PushGroup, PushHistoryItem } from './push.types';

/** What a push without any text says. */
export const noText = 'Получено новое сообщение!';

/** The history by days, newest first. */
export function preparePushList(entries: readonly PushEntry[]): PushGroup[] {
  const items = entries.toSorted((one, other) => timeOf(other) - timeOf(one)).map(prepare);
  const days = groupBy(items, ({ formattedDate }) => formattedDate);
  return Array.from(days, ([groupName, notifications]) => ({ groupName, notifications }));
}

/** In ms; 0 when the date can't be read. */
function timeOf({ date }: PushEntry): number {
  return new Date(Number(date)).getTime() || 0;
}

function prepare(entry: PushEntry): PushHistoryItem {
  const { title, text, ...rest } = entry;
  // The names differ by platform.
  const [caption, description] = [title ?? entry.caption, text ?? entry.description];
  const stamp = timeOf(entry);
  const date = stamp ? new Date(stamp) : undefined;
  return {
    ...rest,
    caption: caption || (description ? caption : noText),
    description,
    readed: entry.readed === 1,
    appUrl: entry.appUrl ?? '',
    externalUrl: entry.externalUrl ?? '',
    imageUrl: entry.imageUrl ?? '',
    formattedDate: formatLongDate(date),
    formattedTime: date ? [date.getHours(), date.getMinutes()].map(twoDigits).join(':') : '',
  };
}

export function filterPushList(text: string, groups: readonly PushGroup[]): PushGroup[] {
  const wanted = folded(text);
  const matches = ({ caption, description, formattedDate, formattedTime }: PushHistoryItem): boolean =>
    [caption, description, formattedDate, formattedTime].some((shown) => folded(shown).includes(wanted));
  return groups
    .map(({ groupName, notifications }) => ({ groupName, notifications: notifications.filter(matches) }))
    .filter(({ notifications }) => notifications.length);
}
