import { useFocusEffect } from 'expo-router';

import { useLeaveReport } from './report-address';

/** Takes the place of a screen that has nothing to show: what it leads to tells how the audit stands. */
export function LeaveReport() {
  useFocusEffect(useLeaveReport());
  return null;
}
