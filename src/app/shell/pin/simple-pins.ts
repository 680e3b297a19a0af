const digits = '0123456789';
const lengths = [3, 4, 5, 6];
const reversed = (text: string): string => [...text].reverse().join('');

/** Neighbours on the keypad's number line, with 0 after 9 as well as before 1: "1234", "7890", "4321". */
const runs = lengths.flatMap((length) => [...digits].map((_, start) => (digits + digits).slice(start, start + length)));

const repeated = lengths.flatMap((length) => [...digits].map((digit) => digit.repeat(length)));

/** What people choose when they want to be quick: pairs, halves, a column of the keypad. */
const favourites = [
  ...['147', '258', '369', '741', '852', '963', '159', '357', '007'],
  ...['1212', '1122', '1221', '2112', '2580', '0852', '1313', '6969', '1010', '2000', '2001', '1004', '1379', '7788'],
  ...['12321', '11223', '12121', '11122', '54545', '13579', '24680'],
  ...['121212', '112233', '123123', '321321', '111222', '123321', '147258', '159753', '696969', '102030', '131313'],
  ...['112211', '101010', '456456', '789456', '246810', '147852'],
];

/** PINs that a finder of the phone would try first. */
export const SimplePinList: ReadonlySet<string> = new Set([...runs, ...runs.map(reversed), ...repeated, ...favourites]);
