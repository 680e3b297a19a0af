/** A product as the cards of fast payments name it. */
interface NumberedProduct {
  readonly type?: string;
  readonly accountNumber?: string;
  readonly formattedNumber?: string;
  readonly number?: string;
  readonly info?: string;
}

export function getProdNumber(sbpMode: boolean, product: NumberedProduct): string {
  const { type, accountNumber, formattedNumber, number, info } = product;
  if (!sbpMode) return `${info ?? ''}  ${type !== 'card' && number ? `*${number.slice(-4)}` : ''}`;
  const account = accountNumber ? `${accountNumber.slice(0, 5)}...${accountNumber.slice(-4)}` : '';
  return `Счёт ${account} ${type === 'card' && formattedNumber ? `(*${formattedNumber.slice(-4)})` : ''}`;
}
