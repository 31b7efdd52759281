/*
 * Reads, writes and watches the active index of a report, which lives in an atom of that report
 * within one root store, so components and code outside React share the same value.
 */
import { useCallback, useSyncExternalStore } from 'react';

import { type OpenReport } from '@/audits/answering/open-report';
import { rootStateStore } from '@/services/stores/root-state-store';

import { useOpenReport } from './report-provider';

export const getActiveIndex = (report: OpenReport) => rootStateStore.get(report.activeIndexAtom);
export const setActiveIndex = (report: OpenReport, index: number) => rootStateStore.set(report.activeIndexAtom, index);
export const followActiveIndex = (report: OpenReport, notify: () => void) =>
  rootStateStore.sub(report.activeIndexAtom, notify);

/** Draws only when the answer changes, not at every step through the audit. */
export function useIsActiveQuestion(position: number): boolean {
  const report = useOpenReport();
  // The snapshot is a boolean, so a step from 3 to 4 redraws the questions at 3 and 4 only.
  // Without `useCallback`, React would subscribe anew at each draw.
  return useSyncExternalStore(
    useCallback((notify) => followActiveIndex(report, notify), [report]),
    useCallback(() => getActiveIndex(report) === position, [report, position]),
  );
}
