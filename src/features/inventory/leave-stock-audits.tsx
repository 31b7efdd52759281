import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';

import { returnTo } from '@/services/navigation/open-screen';
import { ROUTE } from '@/services/navigation/routes';

/** Back to the sites. */
export const leaveStockAudits = () => returnTo(ROUTE.inventory);

/** On a screen that has nothing to show: its audit is over, or was never there. */
export function LeaveStockAudits() {
  useFocusEffect(useCallback(leaveStockAudits, []));
  return null;
}
