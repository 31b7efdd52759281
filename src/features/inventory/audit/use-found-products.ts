import { useEffect, useState } from 'react';

import { type SKUCategory } from '@/audits/stock/inventory-repository';
import { searchAndGroupSKUs } from '@/audits/stock/product-search';

/** Milliseconds after the last keystroke. */
const PAUSE = 300;

/** What a text finds among the products. Until that is known, what was found before. */
export function useFoundProducts(categories: SKUCategory[] | undefined, search: string): SKUCategory[] | undefined {
  const [found, setFound] = useState<SKUCategory[]>();

  useEffect(() => {
    if (!categories || !search) {
      setFound(undefined);
      return;
    }
    let isCalledOff = false;
    const timer = setTimeout(async () => {
      const next = await searchAndGroupSKUs(categories, search, () => isCalledOff);
      if (next) setFound(next);
    }, PAUSE);
    return () => {
      isCalledOff = true;
      clearTimeout(timer);
    };
  }, [categories, search]);

  return search && found ? found : categories;
}
