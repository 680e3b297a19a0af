import type { ClientInfo } from '@app/core/customer/user-data.types';

/** The customer's phone, which the bank tells without its code. */
export const phoneInFull = (client: ClientInfo | undefined): string => `+7${client?.phone || '**********'}`;
