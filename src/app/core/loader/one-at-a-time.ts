/** For what a tap starts: until it has ended, or has failed, a second tap does nothing. */
export function oneAtATime<Given extends unknown[], Result>(
  work: (...given: Given) => Promise<Result>,
): (...given: Given) => Promise<Result | undefined> {
  let isUnderWay = false;
  return async (...given) => {
    if (isUnderWay) return undefined;
    isUnderWay = true;
    try {
      return await work(...given);
    } finally {
      isUnderWay = false;
    }
  };
}
