import { useEffect, useMemo, useState } from 'react';

import { type SKUCategory } from '@/audits/stock/inventory-repository';
import { searchAndGroupSKUs } from '@/audits/stock/product-search';

/** Milliseconds after the last keystroke. */
const PAUSE = 300;

/** The rows of what a text finds among the products. Until that is known, those of what was found before. */
export function useFoundRows<Row>(
  categories: SKUCategory[] | undefined,
  search: string,
  toRows: (categories: SKUCategory[]) => Row[],
): Row[] {
  const all = useMemo(() => toRows(categories ?? []), [categories, toRows]);
  const [found, setFound] = useState<{ rows: Row[]; toRows: unknown }>();

  useEffect(() => {
    if (!categories || !search) {
      setFound(undefined);
      return;
    }
    let isCalledOff = false;
    const timer = setTimeout(async () => {
      const next = await searchAndGroupSKUs(categories, search, () => isCalledOff);
      if (!next) return;
      const rows = toRows(next);
      // A key that was pressed meanwhile is heard before the list draws them.
      await new Promise((resolve) => setTimeout(resolve, 0));
      if (!isCalledOff) setFound({ rows, toRows });
    }, PAUSE);
    return () => {
      isCalledOff = true;
      clearTimeout(timer);
    };
  }, [categories, search, toRows]);

  // Rows say where the audit has their products: those of another one would take counts for wrong products.
  return search && found?.toRows === toRows ? found.rows : all;
}
