/** The iPhone SE of 2020 and of 2022. */
const withHomeButton = ['iPhone12,8', 'iPhone14,6'];
const iPhoneX = ['iPhone10,3', 'iPhone10,6'];

/** The iPhone X, and every later one without a home button, also those yet to come. */
export function isNotched(model: string): boolean {
  const generation = Number(/^iPhone(\d+),/.exec(model)?.[1]);
  return generation > 10 ? !withHomeButton.includes(model) : iPhoneX.includes(model);
}
