/*
 * Shows the whole report before it is sent: heading, duration, flag counts, totals, slots for
 * selfie and signatures, email targets. The outer screen draws the header, and ReportScreen
 * supplies the report to the inner component or leaves when there is none. The figures are derived
 * from that report, while one submission object feeds both the submit button and the dialogs that
 * react to its result. Connectivity picks the button at the bottom: offline check-out without a
 * network, submission with one. A check-out time in the report closes part of the screen to
 * changes.
 */
import { useSetAtom } from 'jotai';
import { useEffect, useMemo, useRef, useState } from 'react';
import { type LayoutChangeEvent, type ScrollView as ScrollViewRef } from 'react-native';

import { activeTabAtom } from '@/audits/answering/questionnaire-state';
import { useFieldErrors } from '@/audits/answering/use-entry-form';
import { listMissingFiles } from '@/audits/attachments/missing-files';
import { getTotalAttachments } from '@/audits/attachments/report-files';
import { type CachedReport, getOfflineCheckOut } from '@/audits/reports/cached-report';
import { getQuestionFlagColor } from '@/domain/question-flag';
import { useReportAddress } from '@/features/questionnaire/report-address';
import { useReport } from '@/features/questionnaire/report-provider';
import { EmailSection } from '@/features/review/email-targets';
import { fixedTexts } from '@/features/review/fixed-texts';
import { AttachmentErrorSheet } from '@/features/review/missing-files-sheet';
import { ReportDurationCard } from '@/features/review/report-duration-card';
import { SummaryHeading } from '@/features/review/summary-heading';
import { SummarySlots } from '@/features/review/summary-slots';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useRouter } from '@/services/navigation/use-router';
import { Alert, Button, FlagSummary, Screen, ScreenHeader, ScrollView, YStack } from '@/ui';

import { ConfirmOfflineCheckout } from './confirm-offline-checkout';
import { ConfirmSubmit } from './confirm-submit';
import { FlagsQuestionsList } from './flags-questions-list';
import { listQuestions } from './listed-questions';
import { ReportScreen } from './report-screen';
import { AttachmentErrorModal, AttachmentUploadError, SubmissionProgress } from './submission-dialogs';
import { TotalAttachmentsCard, TotalQuestionsCard } from './total-cards';
import { useOpenMissingFile } from './use-open-missing-file';
import { useSubmission } from './use-submission';
import { useSummaryEntries } from './use-summary-entries';

/** The last look at an audit, and what is added at its end. */
export function QuestionnaireSummaryScreen() {
  const { LL } = useI18nContext();
  const { back } = useRouter();
  return (
    <Screen bg="$neutralGray50">
      <ScreenHeader>
        <ScreenHeader.BackButton onPress={back} />
        <ScreenHeader.Title>{LL.common.review()}</ScreenHeader.Title>
      </ScreenHeader>
      <ReportScreen>
        <QuestionnaireSummary />
      </ReportScreen>
    </Screen>
  );
}

/** What the cards say about the questions. */
function useFigures(report: CachedReport) {
  // Recomputed when the report object is replaced, so a report changed in place would leave old
  // figures on the cards.
  return useMemo(() => {
    const listed = listQuestions(report.questions ?? []);
    // A question whose colour is none of the three asked for below lands in no list, so the three
    // lists together can be shorter than the total.
    const flagged = (flag: string) => listed.filter(({ question }) => getQuestionFlagColor(question) === flag);
    // Skipped is whatever isn't completed: with 12 listed questions and 9 completed, the card gets
    // answered 9, skipped 3, total 12.
    const answered = listed.filter(({ isCompleted }) => isCompleted).length;
    return {
      ...getTotalAttachments(report),
      totalQuestions: { answered, skipped: listed.length - answered, total: listed.length },
      flagQuestionList: {
        greenFlagQuestions: flagged('green-flag'),
        yellowFlagQuestions: flagged('yellow-flag'),
        redFlagQuestions: flagged('red-flag'),
      },
    };
  }, [report]);
}

/** Each check that finds an empty slot brings them all into view. */
function useSlotsInView() {
  const errors = useFieldErrors();
  const scrollView = useRef<ScrollViewRef>(null);
  // A ref and not state, as a new position needs no render and must not set off the scroll. It is
  // 0 until the first layout, which would scroll to the top.
  const top = useRef(0);
  // Depends on the errors object alone: the scroll happens after a render that brings a new one,
  // not whenever the layout moves.
  useEffect(() => {
    // Errors of questions don't count here, since questions are answered on other screens. With
    // the keys "questions" and "signatures" the view scrolls; with "questions" alone it stays
    // where it is.
    const isSlotEmpty = Object.keys(errors).some((key) => !key.startsWith('questions'));
    if (isSlotEmpty) scrollView.current?.scrollTo({ y: top.current });
  }, [errors]);
  // The y of a layout event is relative to the parent view. It serves as a scroll offset because
  // the slots are placed directly in the content of the scroll view.
  return { scrollView, onSlotsLayout: ({ nativeEvent }: LayoutChangeEvent) => (top.current = nativeEvent.layout.y) };
}

/**
 * Kept apart from the screen because its hooks read the report, which is there only below the
 * provider that ReportScreen puts around its children.
 */
function QuestionnaireSummary() {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.summary;
  const { push } = useRouter();
  const { isOffline } = useConnectivity();
  const address = useReportAddress();
  const report = useReport();
  const setActiveTab = useSetAtom(activeTabAtom);
  // Two totals with different uses: the attachments card gets those of the questions, and the
  // progress dialog gets totalAttachments to measure the upload against.
  const { totalQuestions, flagQuestionList, totalQuestionAttachments, totalAttachments } = useFigures(report);
  const entries = useSummaryEntries();
  // Called once and handed to the button and the three dialogs, so that the result of a press is
  // the one the dialogs open on.
  const submission = useSubmission();
  // One list for both the alert and the sheet behind its link: the alert shows as soon as the list
  // has an entry, and the sheet names the entries.
  const attachmentErrors = useMemo(() => listMissingFiles(report), [report]);
  const openMissingFile = useOpenMissingFile();
  const [isErrorListOpen, setIsErrorListOpen] = useState(false);
  const { scrollView, onSlotsLayout } = useSlotsInView();

  const { datetimeIn, checkInAt, isPendingUpload, emailTargets } = report;
  // The check-in time comes first, and an empty one falls back to datetimeIn. The heading is given
  // datetimeIn regardless, so the two can show different times.
  const startDateTime = checkInAt || datetimeIn;
  const { greenFlagQuestions, yellowFlagQuestions, redFlagQuestions } = flagQuestionList;
  // Undefined until there is an offline check-out; the duration card then has no end time. Once
  // set, it ends the duration, disables the question rows and takes the way to the question out of
  // the missing files sheet.
  const checkOutAt = getOfflineCheckOut(report);
  /** A report that was checked out stays as it is, until the person chooses to modify it. */
  const isClosed = checkOutAt !== undefined;

  return (
    <>
      <ScrollView
        ref={scrollView}
        f={1}
        contentContainerStyle={{ paddingVertical: 16, gap: 16 }}
        keyboardShouldPersistTaps="handled"
      >
        <SummaryHeading siteName={report.siteName} auditName={report.questionnaireName} startDateTime={datetimeIn} />
        {startDateTime && <ReportDurationCard startDateTime={startDateTime} endDateTime={checkOutAt} />}

        <YStack px="$tw4" gap="$tw3" ai="center">
          {isOffline && (
            <Alert variant="error" als="stretch">
              <Alert.Icon />
              <Alert.Text>{fixedTexts.noGradesOffline}</Alert.Text>
            </Alert>
          )}
          {attachmentErrors.length > 0 && (
            <Alert variant="error" role="alert" als="stretch" ai="center">
              <Alert.Icon />
              <Alert.Text>{texts.someAttachmentsHaveIssue()}</Alert.Text>
              <Button variant="link" p={0} hitSlop={12} onPress={() => setIsErrorListOpen(true)}>
                {LL.common.viewDetails()}
              </Button>
            </Alert>
          )}
          <FlagSummary
            totalGreenFlag={greenFlagQuestions.length}
            totalYellowFlag={yellowFlagQuestions.length}
            totalRedFlag={redFlagQuestions.length}
            questionList={flagQuestionList}
            isPendingUpload={isClosed}
          />
        </YStack>

        <TotalQuestionsCard
          {...totalQuestions}
          isDisabled={isClosed}
          onPress={(tab) => {
            // Set before the navigation, because the overview takes its tab from this atom and not
            // from the address.
            setActiveTab(tab);
            push({ pathname: '/questionnaire/overview', query: address });
          }}
        />
        <TotalAttachmentsCard totalQuestionAttachments={totalQuestionAttachments} />

        <SummarySlots
          selfies={(report.selfieSignatures ?? []).slice(0, 1).map((selfie) => ({
            ...selfie,
            isError: entries.hasSelfieError,
            // The list is cut to one selfie above, so its index is always 0.
            onPress: () => entries.onPressSelfie(0),
          }))}
          signatures={(report.signatures ?? []).map((signature, index) => ({
            ...signature,
            isError: entries.hasSignatureError(index),
            // The index is the signature's place in the report, which is how the entries find it.
            // Filtering or sorting the list before this map would make a press change another
            // signature.
            onPress: () => entries.onPressSignature(index),
            onRemove: () => entries.onRemoveSignature(index),
          }))}
          onLayout={onSlotsLayout}
        />

        <EmailSection
          emailTargets={emailTargets ?? []}
          onAdd={entries.handleAddEmail}
          onRemove={entries.handleRemoveEmail}
        />
      </ScrollView>

      <YStack px="$tw4" py="$tw3" bg="$shade0" borderTopWidth={1} boc="$neutralGray200">
        {isOffline ? (
          <ConfirmOfflineCheckout />
        ) : (
          <ConfirmSubmit submission={submission} isPendingUpload={isPendingUpload} />
        )}
      </YStack>

      <AttachmentErrorSheet
        entries={attachmentErrors}
        onGoTo={isClosed ? undefined : openMissingFile}
        isOpen={isErrorListOpen}
        onClose={() => setIsErrorListOpen(false)}
      />
      <FlagsQuestionsList questionsList={flagQuestionList} />
      <AttachmentErrorModal submission={submission} />
      <AttachmentUploadError submission={submission} />
      <SubmissionProgress submission={submission} total={totalAttachments} />
    </>
  );
}
