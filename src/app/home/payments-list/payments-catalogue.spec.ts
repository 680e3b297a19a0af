import { describe, expect, it } from 'vitest';
import { ownServices, settings, transfersSection, type CatalogueSwitches } from './payments-catalogue';

const all = 'yourself transfer p2p currency-exchange transfer-org transfer-gov transfer-curr';
const bySbp = ['SBP/TRANSFER_BY_PHONE', 'SBP/SBP_REQUEST_PULL'] as const;
const switches = (on: boolean, ...others: string[]): CatalogueSwitches =>
  Object.fromEntries(settings.map((key) => [key, others.includes(key) ? !on : on])) as CatalogueSwitches;

describe('the catalogue of payments', () => {
  it.each([
    ['nothing is known', undefined, true, all],
    ['all is on', switches(true), true, all.replace(' ', ' transfer-sbp ')],
    ['nothing is on', switches(false), false, 'transfer-gov'],
    [
      'no transfers to oneself',
      switches(true, 'PAY/SELF_FREE'),
      false,
      'transfer transfer-sbp currency-exchange transfer-org transfer-gov transfer-curr',
    ],
    [
      'no ruble transfers',
      switches(true, 'PAY/TRANSFER_RUR', ...bySbp),
      false,
      'yourself currency-exchange transfer-gov transfer-curr',
    ],
    ['fast payments by phone alone', switches(false, bySbp[0]), true, 'p2p sbp transfer-gov'],
    ['pulls alone', switches(false, bySbp[1]), true, 'p2p transfer-sbp transfer-gov'],
  ])('when %s', (_name, known, cardToCard, expected) => {
    const links = transfersSection(known, cardToCard).items.map(({ link }) => link);
    expect(links.join(' ')).toBe(expected);
  });

  it('puts charges before references', () => {
    expect(ownServices(switches(true)).map(({ link }) => link)).toEqual(['gis', 'references']);
    expect(ownServices(switches(true, 'PAY/INVOICE')).map(({ link }) => link)).toEqual(['references']);
  });
});
