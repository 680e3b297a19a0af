import type { Area } from '../core/area.ts';
import type { Customer } from '../core/customer.ts';

/** Push notifications. */
export const push: Area = (bank) => {
  /** The last one registered gets the pushes of its customer, until it is removed from his devices. */
  const phones = new Map<Customer, Record<string, string>>(
    bank.customers.map((one) => [one, { device_id: one.devices[0]?.id }]),
  );
  const deviceOf = (customer: Customer, id?: string) => customer.devices.find((device) => device.id === id);

  bank.put('rest/personal/notify/xmpp/registration_device', ({ customer, query }) => {
    phones.set(customer, query);
    const device = deviceOf(customer, query['device_id']);
    // A browser knows no model, and names its computer's system: "X11".
    if (device && query['push_id'] !== 'browser') device.name = query['device_name'];
  });
  bank.get('rest/personal/notify/xmpp/check_device', ({ customer, query }) => {
    const phone = phones.get(customer);
    const device = deviceOf(customer, phone?.['device_id']);
    return {
      device_name: device?.name,
      platform: device && phone?.['platform'],
      registered: String(device?.id === query['device_id']),
    };
  });
  bank.delete('rest/personal/notify/xmpp/unsubscribe_device', ({ customer, query }) => {
    if (phones.get(customer)?.['device_id'] === query['device_id']) phones.delete(customer);
  });
  bank.service('push_status', () => ({}));
};
