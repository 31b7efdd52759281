import {
  cleanCount,
  getStockFault,
  isFilled,
  readCount,
  withFinal,
  withMovementTypes,
  withQuantity,
} from './stock-counts';
import { type SKUDetail } from './stock-report';

test.each<[typed: string, shown: string, count: number | undefined]>([
  ['1.505', '1.505', 1.505],
  ['12.', '12.', 12],
  ['12,5', '12.5', 12.5],
  ['0,250', '0.250', 0.25],
  ['1,000', '', undefined],
  ['.5', '.5', 0.5],
  ['0', '0', 0],
  ['12a', '12', 12],
  ['-5', '', undefined],
  ['1,234,567', '', undefined],
  ['1.234,5', '', undefined],
  ['1000000001', '1000000000', 1_000_000_000],
  ['.', '.', undefined],
  ['', '', undefined],
])('"%s" stays "%s" and means %p', (typed, shown, count) => {
  expect(cleanCount(typed, false)).toBe(shown);
  expect(readCount(shown)).toBe(count);
});

const milk: SKUDetail = { ID: 'milk', name: 'Milk', count: 10.1, threshold: 5 };

test('a count is low below its limit, and no longer when it is cleared', () => {
  expect(withFinal(milk, 4)).toMatchObject({ final: 4, isLowStock: true });
  expect(withFinal(milk, 5).isLowStock).toBe(false);
  expect(withFinal(withFinal(milk, 4), undefined)).toMatchObject({ final: undefined, isLowStock: false });
  expect(withFinal({ ...milk, threshold: undefined }, 0).isLowStock).toBe(false);
});

test('movements add up from the stock before the audit, and go with their type', () => {
  const chosen = withMovementTypes(milk, ['sales', 'po']);
  expect(isFilled(chosen, 'movement')).toBe(false);
  const bought = withQuantity(withQuantity(chosen, 'po', 0.2), 'sales', 6);
  expect(bought).toMatchObject({ totalIn: 0.2, totalOut: 6, final: 4.3, isLowStock: true });
  const moved = withMovementTypes(bought, ['transfer_in', 'po']);
  expect(moved).toMatchObject({ movementIn: [{ type: 'po', in: 0.2 }, { type: 'transfer_in' }], movementOut: [] });
  expect(moved.final).toBe(10.3);
});

test.each([
  [0, undefined],
  [null, undefined],
  ['many', 'non-numeric value'],
  [-1, 'negative value'],
  [1_000_000_000, 'value too large (>= 1 billion)'],
])('the stock %p after an audit: %s', (final, fault) => expect(getStockFault(final)).toBe(fault));
