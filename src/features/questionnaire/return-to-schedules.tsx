import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';

import { returnTo } from '@/services/navigation/open-screen';
import { ROUTE } from '@/services/navigation/routes';

/** Takes the place of a screen that has nothing to show: the schedules tell how the audit stands. */
export function ReturnToSchedules() {
  useFocusEffect(useCallback(() => returnTo(ROUTE.schedules), []));
  return null;
}
