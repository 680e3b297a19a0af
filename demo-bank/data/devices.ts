import type { Device, Person } from '../core/customer.ts';
import { day } from '../core/days.ts';
import { hashed } from '../core/gate.ts';

/** The devices that know each customer at the start, beside the phone in his hand. */
export const devicesOf = (login: string, { id }: Person): Device[] =>
  namesOf(login).map((name, index) => ({
    id: `device-${id}-${index + 1}`,
    name,
    sysuser: `${login}-${index + 1}`,
    pin: hashed(String(Math.random()), id, 'md5'),
    lastLogin: new Date(`${day(-9 * (index + 1))}T19:24`),
    wrong: 0,
  }));

/** The first one gets the pushes. */
const namesOf = (login: string): readonly string[] =>
  login === 'demo'
    ? ['Планшет Александры', 'Рабочий телефон', 'Старый телефон', 'Планшет на даче']
    : ['Планшет Тимура'];
