import { SKUMovementInType } from '@/domain/stock-audit-types';
import { withMovementTypes, withQuantity } from '@/domain/stock-counts';
import { type SKUDetail } from '@/domain/stock-report';

import { enterProduct, joinWithServer } from './entered-product';

const [early, late] = ['2026-03-04T08:00:00Z', '2026-03-04T09:00:00Z'] as const;
const milk: SKUDetail = { ID: 'milk', name: 'Milk', count: 10 };
const { PURCHASE_ORDER } = SKUMovementInType;
const unmoved = withMovementTypes(milk, []);
const offered = withMovementTypes(milk, [PURCHASE_ORDER]);
const bought = (quantity: number) => withQuantity(offered, PURCHASE_ORDER, quantity);

test.each<[string, { before?: SKUDetail; entry: SKUDetail; at?: string; onServer: SKUDetail; final: number }]>([
  [
    'a type of movement without a quantity',
    { before: unmoved, entry: offered, at: late, onServer: bought(2), final: 12 },
  ],
  ['an older movement', { before: unmoved, entry: bought(3), at: early, onServer: bought(2), final: 12 }],
  ['a newer movement', { before: unmoved, entry: bought(3), at: late, onServer: bought(2), final: 13 }],
  ['a count of an earlier version', { entry: { ...milk, final: 3 }, onServer: { ...milk, final: 2 }, final: 3 }],
  ['a note of an earlier version', { entry: { ...milk, note: 'Torn' }, onServer: { ...milk, final: 2 }, final: 2 }],
])('%s, and what another phone has counted', (_, { before, entry, at, onServer, final }) => {
  const savedAt = '2026-03-04T08:30:00Z';
  const joined = joinWithServer(enterProduct(entry, before, at), onServer, savedAt);
  expect(joined).toMatchObject({ final, ...(entry.note && { note: entry.note }) });
});

test('photos that both phones have added stay, and those that one has deleted go', () => {
  const withPhotos = (...photos: string[]) => ({ ...milk, photos });
  const entered = enterProduct(withPhotos('shelf', 'mine'), withPhotos('door', 'shelf'), late);
  expect(joinWithServer(entered, withPhotos('door', 'theirs'), early).photos).toEqual(['theirs', 'mine']);
});

test('a note that is deleted after its save arrived without an answer stays deleted', () => {
  const noted = { ...milk, note: 'Torn' };
  const entered = enterProduct({ ...milk, note: '' }, noted, late, enterProduct(noted, milk, early));
  expect(joinWithServer(entered, noted, late).note).toBe('');
});
