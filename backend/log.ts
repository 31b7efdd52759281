/** One line with the place in the code. `what` holds ids at most, never names or answers. */
export function logFailure(what: string, error: Error): void {
  const place = error.stack?.split('\n').find((line) => line.trimStart().startsWith('at '));
  console.error(`${what} failed: ${error.name}: ${error.message} ${place?.trim() ?? ''}`);
}
