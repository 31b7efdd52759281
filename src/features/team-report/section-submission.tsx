/*
 * Draws the submit button of a section and the dialogs that follow it. With a network, a warning
 * is confirmed and submission.submit runs, while the progress and error dialogs follow that same
 * submission object. Without one, SaveDialog takes the place of the warning: it stores the report
 * on the phone, then offers the way out, and sends nothing itself.
 */
import { useState } from 'react';

import { getTotalAttachments } from '@/audits/attachments/report-files';
import { useLeaveReport } from '@/features/questionnaire/report-address';
import { useOpenReport, useReport } from '@/features/questionnaire/report-provider';
import { isReviewAllowed } from '@/features/questionnaire/review/listed-questions';
import {
  AttachmentErrorModal,
  AttachmentUploadError,
  OtherSubmission,
  SubmissionProgress,
} from '@/features/questionnaire/review/submission-dialogs';
import { useSubmission } from '@/features/questionnaire/review/use-submission';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { Button, XStack } from '@/ui';
import { useTellNotStored } from '@/ui/use-tell-not-stored';
import { WarningDialog } from '@/ui/warning-dialog';

/** The end of a section: it is sent or, without a network, kept until there is one. */
export function SectionSubmission() {
  const { LL } = useI18nContext();
  const report = useReport();
  const { isOffline } = useConnectivity();
  const submission = useSubmission();
  // Shared by the online warning and SaveDialog. If the connection changes while the question is
  // open, the other dialog replaces it and is open as well.
  const [isAsking, setIsAsking] = useState(false);
  const texts = LL.questionnaire.teamReport.submitSection;
  return (
    <>
      <OtherSubmission submission={submission} />
      <Button disabled={!isReviewAllowed(report.questions) || submission.isRunning} onPress={() => setIsAsking(true)}>
        {isOffline ? texts.offline.submitButton() : LL.common.submit()}
      </Button>
      {isOffline ? (
        <SaveDialog isOpen={isAsking} setIsOpen={setIsAsking} />
      ) : (
        <WarningDialog
          open={isAsking}
          onOpenChange={setIsAsking}
          title={texts.title()}
          description={texts.description()}
        >
          <XStack jc="flex-end" gap="$tw3">
            <Button variant="outlined" onPress={() => setIsAsking(false)}>
              {LL.common.cancel()}
            </Button>
            <Button
              disabled={submission.isRunning}
              onPress={() => {
                // These are plain buttons that don't pass through onOpenChange, so the warning has
                // to be closed by hand. Otherwise it would stay open beside the progress and error
                // dialogs.
                setIsAsking(false);
                submission.submit();
              }}
            >
              {LL.common.submit()}
            </Button>
          </XStack>
        </WarningDialog>
      )}
      <AttachmentErrorModal submission={submission} />
      <AttachmentUploadError submission={submission} />
      <SubmissionProgress submission={submission} total={getTotalAttachments(report).totalAttachments} />
    </>
  );
}

interface SaveProps {
  isOpen: boolean;
  setIsOpen: (isOpen: boolean) => void;
}

/** Makes sure that the phone has stored everything, and says so before the person leaves. */
function SaveDialog({ isOpen, setIsOpen }: SaveProps) {
  const { LL } = useI18nContext();
  const { submitSection, offlineReportSavedLocally: saved } = LL.questionnaire.teamReport;
  const texts = submitSection.offline;
  const tellNotStored = useTellNotStored();
  // This is the object that can store itself, whereas SectionSubmission reads the questions from
  // useReport.
  const report = useOpenReport();
  const leaveReport = useLeaveReport();
  // Opens the second dialog, once storing has succeeded. Dismissing that dialog only closes it;
  // the person leaves the report by its button.
  const [isSaved, setIsSaved] = useState(false);
  // Asks, stores, then confirms, in this order. The confirmation waits for store() to resolve, so
  // it is never shown for a report that the phone failed to keep. On a rejection isSaved stays
  // false, and the person remains in the section with the message.
  const save = async () => {
    // Closed before the await, so that the question doesn't stay on screen for as long as the
    // storing takes.
    setIsOpen(false);
    try {
      await report.store();
      setIsSaved(true);
    } catch {
      // The store has reported it.
      tellNotStored();
    }
  };
  return (
    <>
      <WarningDialog open={isOpen} onOpenChange={setIsOpen} title={texts.title()} description={texts.description()}>
        <XStack jc="flex-end" gap="$tw3" flexWrap="wrap">
          <Button variant="outlined" onPress={() => setIsOpen(false)}>
            {texts.continueButton()}
          </Button>
          <Button onPress={() => void save()}>{texts.submitButton()}</Button>
        </XStack>
      </WarningDialog>
      <WarningDialog open={isSaved} onOpenChange={setIsSaved} title={saved.title()} description={saved.description()}>
        <Button onPress={leaveReport}>{LL.questionnaire.teamReport.sectionReset.action()}</Button>
      </WarningDialog>
    </>
  );
}
