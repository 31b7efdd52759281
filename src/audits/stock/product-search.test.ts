/*
 * Pins down how far a search text may stray from a product's name, and how the grouped search
 * filters the categories.
 */
import { isNameLike, searchAndGroupSKUs } from './product-search';

const space = (length: number) => '.'.repeat(length);

// Thirty letters before a match cost 30/100, just the tolerance of 0.3. "whle" misses one letter
// of four, 0.25, and passes; "wolhe" needs two slips in five, 0.4.
test.each([
  ['milk', 'whole milk 1 l', true],
  ['wolhe', 'whole milk 1 l', false],
  ['whle', 'whole milk 1 l', true],
  ['espreso beans', 'house espresso beans 1 kg', true],
  ['m', 'milk', false],
  ['m', 'm', true],
  ['ab', `${space(30)}ab`, true],
  ['ab', `${space(31)}ab`, false],
  ['tea', 'oat drink', false],
])('"%s" finds "%s": %s', (text, name, isFound) => expect(isNameLike(name, text)).toBe(isFound));

test('the categories keep their order and lose what was not found', async () => {
  const product = (name: string) => ({ _id: name, skuID: name, name, uom: 'kg', threshold: 0, sites: [] });
  const categories = [
    { category: 'Dairy', skus: ['Oat Drink', 'Milk', 'Buttermilk'].map(product) },
    { category: 'Bakery', skus: ['Bread'].map(product) },
  ];
  const found = await searchAndGroupSKUs(categories, 'MILK');
  expect(found).toEqual([{ category: 'Dairy', skus: ['Milk', 'Buttermilk'].map(product) }]);
  expect(await searchAndGroupSKUs(categories, 'milk', () => true)).toBeUndefined();
});
