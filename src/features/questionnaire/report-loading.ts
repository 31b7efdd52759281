import { useEffect, useState } from 'react';

import { questionnaireUsecase } from '@/audits/reports/questionnaire-usecase';
import { reportService } from '@/audits/reports/report-service';
import { useI18nContext } from '@/i18n/i18n-context';
import { useNetworkState } from '@/platform/network-state';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { useQuery } from '@/services/query/queries';

import { useLeaveReport, useReportAddress } from './report-address';

type Address = ReturnType<typeof useReportAddress>;

/** Whether the phone has the report, but nothing in it that could be answered. */
function isBrokenOnPhone({ firebaseReportID, auditType, sectionIndex }: Address): boolean {
  const report = reportService.getCache({ firebaseReportID, auditType, sectionIndex });
  if (!report) return false;
  observabilitySentry.logError(new Error('Corrupted cache data: Section has no questions'), {
    error_type: 'corrupted_cache_data',
    firebaseReportID,
    auditType,
    sectionIndex,
    hasQuestions: Boolean(report.questions),
    questionsLength: report.questions?.length,
  });
  return true;
}

/** Brings a report that can't be opened from the phone there, and then calls `onLoaded`. */
export function useReportLoading(onLoaded: () => void) {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.error;
  const { isOffline } = useConnectivity();
  const address = useReportAddress();
  const [isBroken] = useState(() => isBrokenOnPhone(address));

  const leaveReport = useLeaveReport();
  const { data, error, refetch, isFetching } = useQuery({
    queryKey: ['open-report', reportService.getCacheKey(address)],
    queryFn: async () => {
      // The server's copy is that of the whole team; the lobby puts the section on the phone.
      if (address.auditType === 'team') throw new Error('The section is not on the phone');
      const report = await questionnaireUsecase.getQuestionnaire(address);
      return report ? 'on-phone' : 'complete';
    },
    gcTime: 0,
    staleTime: Infinity,
  });
  useEffect(() => {
    if (data === 'on-phone') onLoaded();
    if (data === 'complete') leaveReport();
  }, [data, onLoaded, leaveReport]);

  // When the app starts, offline mode is on until the network has been heard of.
  const isNetworkKnown = useNetworkState().connected !== undefined;
  const isFailed = !isFetching && ((isOffline && isNetworkKnown) || error !== null);
  const offlineAdvice = isBroken ? texts.downloadAgain() : texts.goOnline();
  const failure = {
    title: isBroken ? texts.sectionCorrupted() : texts.reportNotLoaded(),
    advice: isOffline ? offlineAdvice : LL.questionnaire.summary.networkError(),
  };
  return { failure: isFailed ? failure : undefined, retry: () => void refetch() };
}
