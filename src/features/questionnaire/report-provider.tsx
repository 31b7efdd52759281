import { useFocusEffect } from 'expo-router';
import { useAtomValue } from 'jotai';
import { createContext, type ReactNode, useCallback, useContext, useEffect, useSyncExternalStore } from 'react';

import { type OpenReport, openReport } from '@/audits/answering/open-report';
import { refOf } from '@/audits/answering/report-ref';
import { EntryFormProvider } from '@/audits/answering/use-entry-form';
import { type CachedReport } from '@/audits/reports/cached-report';
import { questionnaireParamsController } from '@/audits/reports/questionnaire-params-controller';
import { rootStateStore } from '@/services/stores/root-state-store';

import { useLatePriorities } from './question-priorities';
import { useLeaveReport, useReportAddress } from './report-address';

const ReportContext = createContext<OpenReport | null>(null);

/** The report that the screens of one audit share. */
export function useOpenReport(): OpenReport {
  const report = useContext(ReportContext);
  if (!report) throw new Error('This belongs inside a ReportProvider');
  return report;
}

/** All of it, as it changes. For one value of many, `useFieldValue` draws less. */
export function useReport(): CachedReport {
  const { form } = useOpenReport();
  return useSyncExternalStore(
    useCallback((notify) => form.follow([], notify), [form]),
    form.getValues,
  );
}

/** Nothing while the phone doesn't have the report that the screen's address names. */
export function useReportOfScreen(): OpenReport | undefined {
  return openReport(refOf(useReportAddress()));
}

interface Props {
  report: OpenReport;
  children: ReactNode;
}

/** Lets everything below it work on the report. */
export const OpenReportProvider = ({ report, children }: Props) => (
  <ReportContext.Provider value={report}>
    <EntryFormProvider value={report.form}>{children}</EntryFormProvider>
  </ReportContext.Provider>
);

/** For a screen, which holds the report for as long as it is there. */
export function ReportProvider({ report, children }: Props) {
  useEffect(() => report.hold(), [report]);
  usePresentAddress(report);
  useWayOut(report);
  useLatePriorities(report);
  return <OpenReportProvider report={report}>{children}</OpenReportProvider>;
}

/** A page that is loaded anew finds the report only by the id that it has now. */
function usePresentAddress({ idAtom }: OpenReport) {
  const id = useAtomValue(idAtom, { store: rootStateStore });
  const [addressID, setAddressID] = questionnaireParamsController.useFirebaseReportID();
  useEffect(() => {
    if (id !== addressID) setAddressID(id);
  }, [id, addressID, setAddressID]);
}

/** Who comes back to a report that was submitted or thrown away meanwhile would work on nothing. */
function useWayOut({ isOnPhone }: OpenReport) {
  const leaveReport = useLeaveReport();
  useFocusEffect(
    useCallback(() => {
      if (!isOnPhone()) leaveReport();
    }, [isOnPhone, leaveReport]),
  );
}
