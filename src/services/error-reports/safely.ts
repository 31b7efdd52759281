/** For what only tells of the work: whatever goes wrong with it, the work goes on. */
export function safely<Result>(tell: () => Result): Result | undefined {
  try {
    return tell();
  } catch {
    return undefined;
  }
}
