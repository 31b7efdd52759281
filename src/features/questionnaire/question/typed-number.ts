import { hasDecimalComma } from '@/platform/decimal-comma';

const groupedThousands = /^-?\d{1,3}(,\d{2,3})*,\d{3}(\.\d+)?$/;
const plainNumber = /^[+-]?\d*\.?\d+$/;

/** With a point as its only sign. */
function withPoint(typed: string, isCommaDecimal: boolean): string {
  if (isCommaDecimal) return typed.includes('.') ? typed : typed.replace(',', '.');
  return groupedThousands.test(typed) ? typed.replaceAll(',', '') : typed;
}

/** The number that a typed text means. Any other text stays what it is, such as "1." on the way to 1.5. */
export function readTypedNumber(text: string, isCommaDecimal = hasDecimalComma(text)): number | string {
  const typed = text.trim();
  const written = withPoint(typed, isCommaDecimal);
  return plainNumber.test(written) ? Number(written) : typed;
}
