import type { Area } from '../core/area.ts';
import type { Customer } from '../core/customer.ts';

/** Push notifications. */
export const push: Area = (bank) => {
  /** The last one registered gets the pushes of its customer. */
  const phones = new Map<Customer, Record<string, string>>(
    bank.customers.map((one) => [one, { device_id: one.devices[0]?.id, device_name: one.devices[0]?.name }]),
  );

  /** None, once the customer has removed it from his devices. */
  const phoneOf = (customer: Customer) => {
    const phone = phones.get(customer);
    return customer.devices.some(({ id }) => id === phone?.['device_id']) ? phone : undefined;
  };

  bank.put('rest/personal/notify/xmpp/registration_device', ({ customer, query }) => {
    phones.set(customer, query);
    for (const device of customer.devices) if (device.id === query['device_id']) device.name = query['device_name'];
  });
  bank.get('rest/personal/notify/xmpp/check_device', ({ customer, query }) => {
    const { device_id, device_name, platform } = phoneOf(customer) ?? {};
    return { device_name, platform, registered: String(Boolean(device_id) && device_id === query['device_id']) };
  });
  bank.delete('rest/personal/notify/xmpp/unsubscribe_device', ({ customer, query }) => {
    if (phones.get(customer)?.['device_id'] === query['device_id']) phones.delete(customer);
  });
  bank.service('push_status', () => ({}));
};
