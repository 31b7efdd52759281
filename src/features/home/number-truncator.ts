/** The short form of a count: 1500 is "1.5K", and a fraction has two decimals. */
export function numberTruncator(value: number | null | undefined): number | string {
  if (!value) return 0;
  const isLarge = value > 1000;
  const shown = isLarge ? value / 1000 : value;
  const text = Number.isInteger(value) ? shown : shown.toFixed(2);
  return isLarge ? `${text}K` : text;
}
