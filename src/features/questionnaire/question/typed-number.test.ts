import { readTypedNumber } from './typed-number';

const [point, comma] = [false, true];

test.each<[string, boolean, number | string]>([
  ['1.05', point, 1.05],
  ['-0.5', point, -0.5],
  ['1.50', point, 1.5],
  ['.5', point, 0.5],
  ['0', point, 0],
  ['12,345.5', point, 12345.5],
  ['1,23,456', point, 123456],
  ['1,5', point, '1,5'],
  ['1,5', comma, 1.5],
  ['1.5', comma, 1.5],
  ['1,234', comma, 1.234],
  ['1.234,5', comma, '1.234,5'],
  ['1,2,3', comma, '1,2,3'],
  ['1.', point, '1.'],
  ['-', point, '-'],
  ['2 to 3', point, '2 to 3'],
  [' ', point, ''],
])('"%s" (the phone has a decimal comma: %s) means %p', (text, isCommaDecimal, meaning) => {
  expect(readTypedNumber(text, isCommaDecimal)).toBe(meaning);
});
