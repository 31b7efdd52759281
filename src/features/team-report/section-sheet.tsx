/*
 * Shows one section of a team report in a bottom sheet, with its progress and, until it is done,
 * the buttons to take or reset it. SectionSheet reads the lobby address outside the sheet and
 * hands siteID down through Section to SectionButtons, which holds both mutations. Taking it leads
 * on to the questionnaire if the lobby is still in front. Resetting passes judgeReset and then a
 * confirm dialog before the mutation runs. Each mutation names the other's key in waitsFor, and a
 * shared busy flag disables both buttons.
 */
import { useRef, useState } from 'react';

import { LOBBY } from '@/audits/team/lobby-address';
import { judgeReset, resetSection } from '@/audits/team/reset-section';
import { keyOfSection, takeSection } from '@/audits/team/take-section';
import { teamReportMutationKeys } from '@/audits/team/team-query-keys';
import { type TeamSection } from '@/audits/team/team-records';
import { isDone } from '@/audits/team/team-sections';
import { useI18nContext } from '@/i18n/i18n-context';
import { getFrontScreen, openScreen } from '@/services/navigation/open-screen';
import { useSingleMutation } from '@/services/query/use-single-mutation';
import { Button, Sheet, Spinner, Text, useToastController, XStack, YStack } from '@/ui';
import { ConfirmDialog } from '@/ui/confirm-dialog';

import { canReset, getButtonText } from './section-state';
import { useFailureToast } from './use-failure-toast';
import { useAuditor, useLobbyAddress } from './use-lobby';

interface Props {
  reportID: string;
  /** Nothing while the sheet is closed. */
  section?: TeamSection;
  onClose: () => void;
}

/** How far a section is, and what can be done with it. */
export function SectionSheet({ reportID, section, onClose }: Props) {
  const { siteID } = useLobbyAddress();
  // It keeps its words while it closes.
  const last = useRef(section);
  // Set while rendering, not in an effect, so that the render which opens the sheet already has
  // its section. When the prop turns undefined, the ref is left as it was.
  if (section) last.current = section;
  return (
    <Sheet
      modal
      disableDrag
      unmountChildrenWhenHidden
      snapPointsMode="fit"
      open={section !== undefined}
      onOpenChange={(isOpen: boolean) => !isOpen && onClose()}
    >
      <Sheet.Overlay />
      <Sheet.Frame>
        {last.current && <Section siteID={siteID} reportID={reportID} section={last.current} onClose={onClose} />}
      </Sheet.Frame>
    </Sheet>
  );
}

/** On phones a sheet lies outside the screen, and doesn't know its address. */
type SectionProps = Required<Props> & { siteID: string };

/**
 * Rounds the percentage for display only: 99.6 reads as 100%. For a section that is done,
 * SectionButtons isn't mounted at all, so neither mutation exists then.
 */
function Section(props: SectionProps) {
  const { section } = props;
  const { LL } = useI18nContext();
  const texts = LL.schedule.schedule.teamAudit;
  return (
    <>
      <Sheet.Header pb="$tw2">
        <Sheet.Title>{section.sectionName}</Sheet.Title>
        <Sheet.CloseButton />
      </Sheet.Header>
      <YStack px="$tw4" pb="$tw4" gap="$tw2">
        <Text>
          {texts.numQuestionsAnswered()}: {section.totalAnsweredQuestions}
        </Text>
        <Text>
          {LL.questionnaire.progress()}: {Math.round(section.percentage)}%
        </Text>
        {isDone(section) ? <Text bold>{texts.sectionSubmitted()}</Text> : <SectionButtons {...props} />}
      </YStack>
    </>
  );
}

function SectionButtons({ siteID, reportID, section, onClose }: SectionProps) {
  const { LL } = useI18nContext();
  const texts = LL.schedule.schedule.teamAudit;
  const toast = useToastController();
  const tellFailure = useFailureToast();
  const { user, userID, isLeader } = useAuditor(reportID);
  const index = section.sectionIdx;
  // With 'always', the query library runs a mutation without a network too, instead of pausing it
  // until there is one. Both mutations tell their failures through their own onError. The const
  // assertion keeps 'always' a literal type; as a plain string it wouldn't fit networkMode.
  const options = { networkMode: 'always', meta: { skipGlobalError: true } } as const;

  const take = useSingleMutation({
    ...options,
    mutationKey: teamReportMutationKeys.checkInSection,
    waitsFor: [teamReportMutationKeys.resetSection],
    mutationFn: async () => {
      // The user's data may not be there yet. Throwing inside the mutation sends this case through
      // onError like any other failure.
      if (!user) throw new Error(LL.schedule.schedule.errors.userDataUnavailable());
      return takeSection(reportID, section, user);
    },
    // A false result isn't an error: nothing is opened, and no message comes from here. The sheet
    // closes all the same, since onSettled follows success and failure alike.
    onSuccess: (isTaken) => {
      // Who has left the lobby meanwhile isn't led away from there.
      if (!isTaken || getFrontScreen().path !== LOBBY) return;
      openScreen({ pathname: '/questionnaire', query: { ...keyOfSection(reportID, index), siteID } });
    },
    onError: (error) =>
      tellFailure(error, LL.schedule.schedule.errorTitles.unexpectedError(), {
        error_type: 'section_report_fetch_error',
        reportID,
        sectionIdx: index,
      }),
    onSettled: onClose,
  });

  // Unlike taking, this closes the sheet on success only. After a failure it stays open, so the
  // person can try again.
  const reset = useSingleMutation({
    ...options,
    mutationKey: teamReportMutationKeys.resetSection,
    waitsFor: [teamReportMutationKeys.checkInSection],
    mutationFn: () => resetSection(reportID, index, { userID, isLeader }),
    onSuccess: () => {
      toast.show(texts.resetSuccess(), { preset: 'success' });
      onClose();
    },
    onError: (error) =>
      tellFailure(error, texts.resetError(), { error_type: 'section_reset_error', reportID, sectionIdx: index }),
  });

  const isBusy = take.isPending || reset.isPending;
  const [isAsking, setIsAsking] = useState(false);
  // Asks judgeReset first, with the same arguments that resetSection gets later, so that nobody
  // confirms a reset that is refused anyway. Nothing is awaited here: a refusal has to be thrown
  // at once to be caught, and then the dialog stays shut.
  const askToReset = () => {
    try {
      judgeReset(reportID, index, { userID, isLeader });
      setIsAsking(true);
    } catch (error) {
      tellFailure(error, texts.resetError());
    }
  };
  // Without the write lock, only the person who holds the section may go on with it. If Ben has it
  // and sectionWriteLock is false, Ana's button is disabled, while Ben's own works.
  const isLocked = !section.sectionWriteLock && section.userID !== userID;
  return (
    <XStack gap="$tw3" pt="$tw2">
      {canReset(section, { userID, isLeader }) && (
        <Button f={1} variant="outlined" disabled={isBusy} icon={reset.isPending && <Spinner />} onPress={askToReset}>
          {LL.common.reset()}
        </Button>
      )}
      <Button
        f={1}
        disabled={isBusy || isLocked}
        icon={take.isPending && <Spinner color="$shade0" />}
        onPress={() => take.mutate()}
      >
        {getButtonText(section, userID, LL)}
      </Button>
      <ConfirmDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        title={LL.schedule.schedule.deleteProgress.title()}
        description={texts.resetDescription()}
        onConfirm={() => reset.mutate()}
      />
    </XStack>
  );
}
