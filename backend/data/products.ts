/*
 * Supplies the stock list of the sample organisation. Normally a short list, written as tuples by
 * category, is turned into full products; the stock scenario gets 5000 generated ones instead.
 * Both kinds keep the quantity by site, to be compared with the product's one threshold.
 */
import { table } from '#store';

import { organizationID } from './organizations';

/** What shops and warehouses have in stock. */
export interface Product {
  _id: string;
  organizationID: string;
  /** The code that people know it by. */
  skuID: string;
  name: string;
  category: string;
  uom: string;
  /** Fewer than this is low. */
  threshold: number;
  price: number;
  disabled: boolean;
  /** By site; where none is named there is none in stock. */
  stock: Record<string, number>;
}

/**
 * The order counts, since sampleProducts unpacks it by position. count is the quantity at each of
 * the sites and may be a fraction, as with 22.5 kg of flour.
 */
type Sample = [skuID: string, name: string, uom: string, threshold: number, count: number];

/**
 * Has cases on both sides of the threshold: decaf beans, 3 with a threshold of 4, are low, while
 * carrier bags, 6 with a threshold of 6, are not.
 */
const samples: Record<string, Sample[]> = {
  'Coffee & Tea': [
    ['CF-001', 'House Espresso Beans 1 kg', 'bag', 12, 31],
    ['CF-002', 'Decaf Espresso Beans 1 kg', 'bag', 4, 3],
    ['CF/003', 'Filter Coffee, Gayo Highland 250 g', 'bag', 10, 18],
    ['TE-010', 'Jasmine Tea, 100 bags', 'box', 5, 9],
    ['TE-011', 'Matcha Powder 500 g', 'tin', 3, 5],
  ],
  Dairy: [
    ['DA-001', 'Whole Milk 1 l', 'carton', 40, 62],
    ['DA-002', 'Oat Drink, Barista 1 l', 'carton', 24, 20],
    ['DA-003', 'Whipping Cream 500 ml', 'carton', 8, 11],
  ],
  Bakery: [
    ['BK-001', 'Butter Croissant, frozen', 'piece', 60, 144],
    ['BK-002', 'Banana Bread', 'loaf', 4, 6],
    ['BK-003', 'Flour, Type 550', 'kg', 15, 22.5],
  ],
  Packaging: [
    ['PK-001', 'Paper Cup 250 ml with a Lid of Sugar Cane, for Hot and Cold Drinks', 'sleeve', 20, 34],
    ['PK-002', 'Napkins', 'pack', 10, 17],
    ['PK-003', 'Carrier Bag, medium', 'bundle', 6, 6],
  ],
};

const sites = ['jakarta-sudirman', 'jakarta-kota-tua', 'bandung-braga'];

/**
 * The _id is the code in small letters with its first slash replaced, so CF/003 becomes
 * sample-cf-003, and a further code CF-003 would get the same id. The price is derived too: a
 * threshold of 12 gives 12000.
 */
const sampleProducts = () =>
  Object.entries(samples).flatMap(([category, products]) =>
    products.map(([skuID, name, uom, threshold, count]): Product => ({
      _id: `sample-${skuID.toLowerCase().replace('/', '-')}`,
      organizationID,
      skuID,
      name,
      category,
      uom,
      threshold,
      price: 1000 * threshold,
      disabled: false,
      stock: Object.fromEntries(sites.map((siteID) => [siteID, count])),
    })),
  );

/** A warehouse with 50 categories of 100 products each. */
export const manyProducts = (): Product[] =>
  Array.from({ length: 5000 }, (_, index) => ({
    _id: `many-${index}`,
    organizationID,
    skuID: `WH-${String(index).padStart(4, '0')}`,
    name: `Carton ${['Beans', 'Cups', 'Syrup', 'Tea', 'Sugar'][index % 5]} ${index}`,
    category: `Aisle ${Math.floor(index / 100) + 1}`,
    uom: 'carton',
    threshold: 5,
    price: 20_000,
    disabled: false,
    stock: { 'jakarta-cakung': (index * 7) % 40 },
  }));

export const products = table<Product>({
  id: (product) => product._id,
  sample: ({ scenario }) => (scenario === 'stock' ? manyProducts() : sampleProducts()),
});
