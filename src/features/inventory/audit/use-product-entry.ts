import { useCallback } from 'react';

import { useStockAudit } from '@/features/inventory/stock-audit-provider';

/** What is entered for the product at this place of the audit's form: a way to follow it, and one to read it. */
export function useProductEntry(place: number) {
  const { form } = useStockAudit();
  const follow = useCallback((notify: () => void) => form.follow(['skuDetails', place], notify), [form, place]);
  return { follow, getEntry: () => form.getValues().skuDetails[place]! };
}
