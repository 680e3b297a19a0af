import type { Area } from '../core/area.ts';

/** Push notifications. */
export const push: Area = (bank) => {
  const phones = new Map<string, Record<string, string>>();

  bank.put('rest/personal/notify/xmpp/registration_device', ({ customer, query }) => {
    phones.set(query['device_id'], query);
    for (const device of customer.devices) if (device.id === query['device_id']) device.name = query['device_name'];
  });
  bank.get('rest/personal/notify/xmpp/check_device', ({ query }) => {
    const { device_name, platform, push_id } = phones.get(query['device_id']) ?? {};
    return { device_name, platform, registered: String(Boolean(push_id) && push_id === query['push_id']) };
  });
  bank.delete('rest/personal/notify/xmpp/unsubscribe_device', ({ query }) => {
    phones.delete(query['device_id']);
  });
  bank.service('push_status', () => ({}));
};
