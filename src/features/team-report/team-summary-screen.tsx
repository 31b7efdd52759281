/*
 * Shows the leader the summary of a team's report, takes the signatures and email addresses, and
 * submits it. TeamSummaryScreen fetches the summary by the ID in the address, Summary holds the
 * leader's entries, and Submission holds the confirm dialog and the progress. Pressing submit asks
 * isComplete first. If it says yes, the connectivity check, the dialog and the submission follow
 * in turn; if not, onIncomplete goes back up to Summary, which scrolls to the signatures still
 * due.
 */
import { useAtomValue } from 'jotai';
import { useRef, useState } from 'react';
import { type ScrollView as ScrollViewRef } from 'react-native';

import { questionnaireUploadProgressAtom } from '@/audits/attachments/attachment-state';
import { type TeamSummary } from '@/audits/team/team-records';
import { teamSummaryQueries } from '@/audits/team/team-summary';
import { ListNotice } from '@/features/filtering/list-notice';
import { EmailSection } from '@/features/review/email-targets';
import { SectionCard } from '@/features/review/section-card';
import { SignatureCard } from '@/features/review/signature-card';
import { SummaryHeading } from '@/features/review/summary-heading';
import { UploadProgress } from '@/features/review/upload-progress';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useRouter } from '@/services/navigation/use-router';
import { useListState } from '@/services/query/list-state';
import { useQuery } from '@/services/query/queries';
import { Button, FlagSummary, Screen, ScreenHeader, ScrollView, Text, YStack } from '@/ui';
import { ConfirmDialog } from '@/ui/confirm-dialog';

import { SectionReview } from './section-review';
import { useLeaderEntries } from './use-leader-entries';
import { useTeamSubmission } from './use-team-submission';

/** The leader's last look at the report of a team. */
export function TeamSummaryScreen() {
  const { LL } = useI18nContext();
  const { back, query } = useRouter();
  // A missing parameter becomes an empty string, not the word "undefined", and the empty string
  // keeps the query below from running.
  const reportID = String(query.mongoReportId ?? '');
  const summary = useQuery({ ...teamSummaryQueries.report(reportID), enabled: reportID !== '' });
  // Matters only while there is no data: if a later refetch fails, the summary stays on screen
  // with what was entered. Without an ID the disabled query would stay pending for good, so the
  // notice gets 'ready' in place of this state.
  const state = useListState(summary);
  return (
    <Screen bg="$neutralGray50">
      <ScreenHeader>
        <ScreenHeader.BackButton onPress={back} />
        <ScreenHeader.Title>{LL.common.review()}</ScreenHeader.Title>
      </ScreenHeader>
      {summary.data ? (
        <Summary summary={summary.data} />
      ) : (
        <YStack f={1} jc="center">
          <ListNotice state={reportID ? state : 'ready'} error={summary.error} onRetry={() => void summary.refetch()} />
        </YStack>
      )}
    </Screen>
  );
}

function Summary({ summary }: { summary: TeamSummary }) {
  const { LL } = useI18nContext();
  const entries = useLeaderEntries(summary);
  /** Since the last attempt to submit. */
  const [isSigningDue, setIsSigningDue] = useState(false);
  const scrollView = useRef<ScrollViewRef>(null);
  // Filled by the onLayout of the signature card. That y is measured from the card's parent, so it
  // serves as a scroll offset only while the card lies directly in the ScrollView: a card at 620
  // is scrolled to with y 620. Being a ref, it causes no render when the layout changes.
  const slotsTop = useRef(0);
  const showSlots = () => {
    // For an empty list every() is true, so a report without signature slots neither scrolls nor
    // marks anything.
    if (entries.signatures.every(({ isSigned }) => isSigned)) return;
    // Nothing sets this back, and nothing needs to: a slot shows its error only while it is
    // unsigned as well. Of two open slots, signing the first clears its mark and leaves the
    // second's.
    setIsSigningDue(true);
    scrollView.current?.scrollTo({ y: slotsTop.current });
  };
  const { siteName, auditName, datetimeIn, flagCount, sections, reportID } = summary;
  return (
    <>
      <ScrollView
        ref={scrollView}
        f={1}
        contentContainerStyle={{ paddingVertical: 16, gap: 16 }}
        keyboardShouldPersistTaps="handled"
      >
        <SummaryHeading siteName={siteName} auditName={auditName} startDateTime={datetimeIn} />
        <YStack px="$tw4" gap="$tw3">
          <Text bold>{LL.questionnaire.summary.reportSummary()}</Text>
          <YStack ai="center">
            <FlagSummary
              totalGreenFlag={flagCount.green}
              totalYellowFlag={flagCount.yellow}
              totalRedFlag={flagCount.red}
            />
          </YStack>
        </YStack>
        <SectionReview reportID={reportID} sections={sections} />
        {entries.signatures.length > 0 && (
          <SectionCard onLayout={({ nativeEvent }) => (slotsTop.current = nativeEvent.layout.y)}>
            <Text bold>{LL.schedule.schedule.teamAudit.teamLeaderSignature()}</Text>
            {entries.signatures.map((signature, index) => (
              <SignatureCard
                key={index}
                {...signature}
                isError={isSigningDue && !signature.isSigned}
                onPress={() => entries.openSignature(index)}
                onRemove={() => entries.removeSignature(index)}
              />
            ))}
          </SectionCard>
        )}
        <EmailSection
          emailTargets={entries.emailTargets}
          fixedCount={summary.emailTargets.length}
          onAdd={entries.addEmail}
          onRemove={entries.removeEmail}
        />
      </ScrollView>
      <Submission summary={summary} onIncomplete={showSlots} />
    </>
  );
}

function Submission({ summary, onIncomplete }: { summary: TeamSummary; onIncomplete: () => void }) {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.summary.confirmSubmitModal;
  // A function and not a value, so completeness is judged when the button is pressed.
  const { isComplete, isRunning, submit } = useTeamSubmission(summary);
  const uploaded = useAtomValue(questionnaireUploadProgressAtom);
  // Also disables the submit button while the dialog is open; isRunning takes over once the
  // submission is under way.
  const [isAsking, setIsAsking] = useState(false);
  const { runWithConnectivityCheck } = useConnectivity();
  // The wrapper gives back a function, so the connectivity check belongs to the press of the
  // button and not to drawing. The dialog opens only by way of it.
  const ask = runWithConnectivityCheck(() => setIsAsking(true));
  return (
    <YStack px="$tw4" py="$tw3" bg="$shade0" borderTopWidth={1} boc="$neutralGray200">
      <Button disabled={isAsking || isRunning} onPress={() => (isComplete() ? ask() : onIncomplete())}>
        {LL.common.submit()}
      </Button>
      <ConfirmDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        title={texts.title()}
        description={texts.description()}
        onConfirm={submit}
      />
      <UploadProgress isOpen={isRunning} uploaded={uploaded} total={summary.signatures.length} />
    </YStack>
  );
}
