import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';

import { presentReport } from '@/audits/answering/present-report';
import { type CachedReport } from '@/audits/reports/cached-report';
import { questionnaireUsecase } from '@/audits/reports/questionnaire-usecase';
import { reportService } from '@/audits/reports/report-service';
import { useI18nContext } from '@/i18n/i18n-context';
import { useNetworkState } from '@/platform/network-state';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';

import { useReportAddress } from './report-address';

type Address = ReturnType<typeof useReportAddress>;

/** What the phone has of the report decides, so that an audit goes on without a network. */
function readPhone({ firebaseReportID, auditType, sectionIndex }: Address): CachedReport | 'nothing' | 'broken' {
  const report = reportService.getCache(presentReport({ firebaseReportID, auditType, sectionIndex }));
  if (!report) return 'nothing';
  if (report.questions?.length) return report;
  observabilitySentry.logError(new Error('Corrupted cache data: Section has no questions'), {
    error_type: 'corrupted_cache_data',
    ...{ firebaseReportID, auditType, sectionIndex },
    hasQuestions: Boolean(report.questions),
    questionsLength: report.questions?.length,
  });
  return 'broken';
}

/** The report as it was when the screen opened; the form goes on from there. */
export function useReportLoading() {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.error;
  const { isOffline } = useConnectivity();
  const address = useReportAddress();
  const [onPhone] = useState(() => readPhone(address));
  const isOnPhone = typeof onPhone === 'object';

  const { data, error, refetch, isFetching } = useQuery({
    queryKey: ['open-report', reportService.getCacheKey(address)],
    queryFn: () => {
      // The server's copy is that of the whole team; the lobby puts the section on the phone.
      if (address.auditType === 'team') throw new Error('The section is not on the phone');
      return questionnaireUsecase.getQuestionnaire(address);
    },
    enabled: !isOnPhone,
    gcTime: 0,
    staleTime: Infinity,
  });

  // When the app starts, offline mode is on until the network has been heard of.
  const isNetworkKnown = useNetworkState().connected !== undefined;
  const isFailed = !isFetching && ((isOffline && isNetworkKnown) || error !== null);
  const isBroken = onPhone === 'broken';
  const offlineAdvice = isBroken ? texts.downloadAgain() : texts.goOnline();
  const failure = {
    title: isBroken ? texts.sectionCorrupted() : texts.reportNotLoaded(),
    advice: isOffline ? offlineAdvice : LL.questionnaire.summary.networkError(),
  };
  return {
    report: isOnPhone ? onPhone : data,
    failure: isFailed ? failure : undefined,
    retry: () => void refetch(),
  };
}
