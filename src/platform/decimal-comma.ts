/**
 * As the phone writes numbers, whatever language the app speaks. Its first answer takes longer than a key may: it is asked
 * only about a text where that matters.
 */
const isWrittenWithComma = () => (1.5).toLocaleString().includes(',');

/** Whether a comma in a typed text is a decimal one. */
export const hasDecimalComma = (typed: string) => typed.includes(',') && isWrittenWithComma();

/** Without signs between thousands: where "1.505" means one thousand and more, 1.505 is "1,505". */
export function writeDecimal(value: number): string {
  const text = String(value);
  return text.includes('.') && isWrittenWithComma() ? text.replace('.', ',') : text;
}
