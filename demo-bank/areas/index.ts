import type { Area } from '../core/area.ts';
import { cardPin } from './card-pin.ts';
import { cardToCard } from './card-to-card.ts';
import { charges } from './charges.ts';
import { chat } from './chat.ts';
import { creditPayments } from './credit-payments.ts';
import { customer } from './customer.ts';
import { documents } from './documents.ts';
import { exchange } from './exchange.ts';
import { info } from './info.ts';
import { letters } from './letters.ts';
import { loans } from './loans.ts';
import { newAccounts } from './new-accounts.ts';
import { newCards } from './new-cards.ts';
import { newCredits } from './new-credits.ts';
import { newDeposits } from './new-deposits.ts';
import { offerPictures } from './offer-pictures.ts';
import { operations } from './operations.ts';
import { payments } from './payments.ts';
import { productRequests } from './product-requests.ts';
import { products } from './products.ts';
import { providerPayments } from './provider-payments.ts';
import { push } from './push.ts';
import { references } from './references.ts';
import { registration } from './registration.ts';
import { sbpBindings } from './sbp-bindings.ts';
import { sbpByPhone } from './sbp-by-phone.ts';
import { sbpPulls } from './sbp-pulls.ts';
import { sbpQr } from './sbp-qr.ts';
import { sbpSettings } from './sbp-settings.ts';
import { selffree } from './selffree.ts';
import { signin } from './signin.ts';
import { statement } from './statement.ts';
import { system } from './system.ts';
import { templates } from './templates.ts';
import { transfers } from './transfers.ts';
import { transfersAbroad } from './transfers-abroad.ts';

/** Every area of the bank. How to write one: `core/area.ts`. */
export const areas: readonly Area[] = [
  signin,
  registration,
  system,
  customer,
  push,
  products,
  productRequests,
  statement,
  cardPin,
  templates,
  documents,
  payments,
  selffree,
  transfers,
  transfersAbroad,
  exchange,
  creditPayments,
  providerPayments,
  cardToCard,
  sbpByPhone,
  sbpPulls,
  sbpQr,
  sbpBindings,
  sbpSettings,
  charges,
  loans,
  offerPictures,
  newAccounts,
  newDeposits,
  newCards,
  newCredits,
  letters,
  chat,
  operations,
  info,
  references,
];
