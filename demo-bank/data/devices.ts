import type { Device, Person } from '../core/customer.ts';
import { day } from '../core/days.ts';
import { hashed } from '../core/gate.ts';

/** The devices that know each customer at the start, beside the phone in his hand. */
export const devicesOf = (login: string, { id }: Person): Device[] => [
  {
    id: `tablet-${id}`,
    name: login === 'demo' ? 'Планшет Александры' : 'Планшет Тимура',
    sysuser: `${login}-tablet`,
    pin: hashed(String(Math.random()), id, 'md5'),
    lastLogin: new Date(`${day(-9)}T19:24`),
    wrong: 0,
  },
];
