import type { PushEntry } from './push';

const minute = 60_000;
const first = new Date(2019, 0, 9, 8, 47).getTime();

/** A history to look at: sign-ins of two winter months, one of them refused. Newest last; the oldest is read. */
export const samplePushes: readonly PushEntry[] = Array.from({ length: 25 }, (_, index) => {
  const refused = index === 17;
  const caption = refused ? 'Отказ во входе' : 'Вход в приложение';
  const description = refused
    ? 'Кто-то ввёл неверный пароль к вашему логину. Если это были не вы, смените пароль.'
    : 'Вы вошли в мобильный банк. Если это были не вы, позвоните нам.';
  return {
    id: `sample-${index}`,
    event_id: '(null)',
    cloud_id: '(null)',
    // Every other day, at another time of the day.
    date: first + index * 49 * 60 * minute + ((index * 37) % 90) * minute,
    readed: index === 0 ? 1 : 0,
    caption,
    description,
    title: caption,
    text: description,
  };
});
