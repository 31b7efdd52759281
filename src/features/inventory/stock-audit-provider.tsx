import { useIsMutating } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { createContext, type PropsWithChildren, useCallback, useContext, useEffect, useMemo } from 'react';

import { EntryFormProvider } from '@/audits/answering/use-entry-form';
import { stockReportQuery } from '@/audits/stock/inventory-queries';
import { getAttemptName, type OpenStockAudit, openStockAudit } from '@/audits/stock/open-stock-audit';
import { submitStockKey } from '@/audits/stock/sku-query-key';
import { useI18nContext } from '@/i18n/i18n-context';
import { useIsInFront } from '@/platform/use-is-in-front';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useRouter } from '@/services/navigation/use-router';
import { useListState } from '@/services/query/list-state';
import { failureReason } from '@/services/query/mutation-failure';
import { useQuery } from '@/services/query/queries';
import { useIsOpen } from '@/services/session/attempts';
import { Button, H3, ScreenHeader, Spinner, Text, XStack, YStack } from '@/ui';

import { LeaveStockAudits } from './leave-stock-audits';
import { SubmissionProgress } from './submission-progress';
import { useShowPayoff } from './use-show-payoff';

const AuditContext = createContext<OpenStockAudit | null>(null);

export function useStockAudit(): OpenStockAudit {
  const audit = useContext(AuditContext);
  if (!audit) throw new Error('This belongs inside a StockAuditProvider');
  return audit;
}

/** Whether the audit was submitted, and nobody waits for the answer any more, as after a restart: it may have arrived. */
export function useIsUnanswered(reportID: string): boolean {
  const isRunning = useIsMutating({ mutationKey: submitStockKey(reportID) }) > 0;
  return useIsOpen(getAttemptName(reportID)) && !isRunning;
}

/** Everything below it works on this audit. Until that has arrived, the person reads why. */
export function StockAuditProvider({ reportID, children }: PropsWithChildren<{ reportID: string }>) {
  const { isOffline } = useConnectivity();
  const query = useQuery({ ...stockReportQuery(reportID), enabled: !isOffline });
  const { data: report } = query;
  const audit = useMemo(() => report && openStockAudit(report), [report]);
  useEffect(() => audit?.hold(), [audit]);
  useIsInFront();
  if (!audit) return <AuditLoading query={query} />;
  // A browser's own way back leads from the last screen to these.
  if (!audit.isOnPhone()) return <LeaveStockAudits />;
  if (report?.submittedAt) return <SubmittedAudit audit={audit} />;
  return (
    <AuditContext value={audit}>
      <EntryFormProvider value={audit.form}>{children}</EntryFormProvider>
      <SubmissionProgress reportID={reportID} />
      <LateArrival reportID={reportID} />
    </AuditContext>
  );
}

/** Looks whether a submission has arrived, which ends the audit. Each look brings the whole report, so they become rare. */
function LateArrival({ reportID }: { reportID: string }) {
  const isUnanswered = useIsUnanswered(reportID);
  useQuery({
    ...stockReportQuery(reportID),
    enabled: isUnanswered,
    refetchInterval: ({ state }) => 5_000 * 2 ** state.dataUpdateCount,
  });
  return null;
}

/** The reply to its submission was lost, or it was submitted on another phone. */
function SubmittedAudit({ audit }: { audit: OpenStockAudit }) {
  const showPayoff = useShowPayoff(audit);
  // eslint-disable-next-line react-hooks/exhaustive-deps -- once, when it is in front
  useFocusEffect(useCallback(() => showPayoff(), [audit]));
  return null;
}

function AuditLoading({ query }: { query: ReturnType<typeof useQuery<unknown>> }) {
  const { LL } = useI18nContext();
  const { back } = useRouter();
  const state = useListState(query);
  const { cannotRetrieveReportData, pleaseGoOnlineToContinue } = LL.inventory.review.errors;
  return (
    <>
      <ScreenHeader>
        <ScreenHeader.BackButton onPress={back} />
      </ScreenHeader>
      <YStack f={1} ai="center" jc="center" gap="$tw4" p="$tw4">
        {state === 'offline' && (
          <>
            <H3 ta="center">{cannotRetrieveReportData()}</H3>
            <Text ta="center">{pleaseGoOnlineToContinue()}</Text>
          </>
        )}
        {state === 'failed' && (
          <>
            <YStack role="alert" gap="$tw2">
              <H3 ta="center">{LL.questionnaire.error.reportNotLoaded()}</H3>
              <Text ta="center">{failureReason(query.error)}</Text>
            </YStack>
            <XStack gap="$tw3">
              <Button variant="outlined" onPress={back}>
                {LL.common.back()}
              </Button>
              <Button onPress={() => void query.refetch()}>{LL.common.retry()}</Button>
            </XStack>
          </>
        )}
        {(state === 'loading' || state === 'ready') && <Spinner size="large" />}
      </YStack>
    </>
  );
}
