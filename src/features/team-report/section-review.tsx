/*
 * Lets the leader go through the sections of a summary and approve or reject them. A row opens a
 * sheet with the answers of its section, and with buttons for the decisions that are possible now.
 * The approval status comes with the summary, but whether a section is submitted comes from the
 * lobby's list, so the two are matched by index. A decision runs as a mutation under one key for
 * all sections, and its success closes the sheet and shows a toast.
 */
import { useIsMutating } from '@tanstack/react-query';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import CircleX from 'lucide-react-native/icons/circle-x';
import { useState } from 'react';

import { teamReportMutationKeys } from '@/audits/team/team-query-keys';
import { type SummaryQuestion, type SummarySection } from '@/audits/team/team-records';
import { type Decision, getDecisions, reviewSection, teamSummaryQueries } from '@/audits/team/team-summary';
import { type Question } from '@/domain/question';
import { ListNotice } from '@/features/filtering/list-notice';
import { getAnswerText, isText } from '@/features/questionnaire/review/answer-text';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useListState } from '@/services/query/list-state';
import { useQuery } from '@/services/query/queries';
import { useSingleMutation } from '@/services/query/use-single-mutation';
import {
  Button,
  Caption,
  color,
  ListItem,
  ScrollView,
  Spinner,
  Text,
  useToastController,
  useWindowDimensions,
  XStack,
  YStack,
} from '@/ui';
import { pictureName } from '@/ui/glyphs';
import { TitledSheet } from '@/ui/titled-sheet';

import { useFailureToast } from './use-failure-toast';
import { useSections } from './use-lobby';

interface Props {
  reportID: string;
  sections: SummarySection[];
}

/** The leader looks at each section, and approves it or has it done again. */
export function SectionReview({ reportID, sections }: Props) {
  const { LL } = useI18nContext();
  const { required, optional } = LL.schedule.schedule.teamAudit;
  if (sections.length === 0) return null;
  // A group without sections is left out, so no title stands alone.
  const groups = [
    { title: required(), items: sections.filter(({ isRequired }) => isRequired) },
    { title: optional(), items: sections.filter(({ isRequired }) => !isRequired) },
  ].filter(({ items }) => items.length > 0);
  return (
    <YStack px="$tw4" gap="$tw3">
      <Text bold>{LL.questionnaire.summary.reviewDesc()}</Text>
      {groups.map(({ title, items }) => (
        <YStack key={title} gap="$tw2">
          <Text bold>{title}</Text>
          {items.map((section) => (
            <SectionRow key={section.sectionIndex} reportID={reportID} section={section} />
          ))}
        </YStack>
      ))}
    </YStack>
  );
}

interface SectionProps {
  reportID: string;
  section: SummarySection;
}

/** As the lobby has it: who rejects a section waits until somebody has done it again. */
function useIsSubmitted(reportID: string, { sectionIndex }: SummarySection): boolean {
  const { data: sections = [] } = useSections(reportID);
  // The section with sectionIndex 2 here is the one with sectionIdx 2 in the lobby. While the list
  // is missing, or doesn't have the section, it counts as submitted, so the row doesn't claim
  // otherwise before anything is known.
  return sections.find(({ sectionIdx }) => sectionIdx === sectionIndex)?.isSubmitted ?? true;
}

function SectionRow({ reportID, section }: SectionProps) {
  const texts = useI18nContext().LL.schedule.schedule.teamAudit;
  const { sectionName, approvalStatus } = section;
  const isSubmitted = useIsSubmitted(reportID, section);
  // Each row has its own sheet and its own state, so opening one doesn't touch the others.
  const [isOpen, setIsOpen] = useState(false);
  const Chevron = isOpen ? ChevronUp : ChevronDown;
  return (
    <>
      <ListItem bg="$shade0" br="$tw3" py="$tw3" onPress={() => setIsOpen(true)}>
        {approvalStatus === 'approved' && (
          <CircleCheck size={20} color={color.indicatorgreen} {...pictureName(texts.sectionApproved())} />
        )}
        {approvalStatus === 'rejected' && (
          <CircleX size={20} color={color.indicatorred} {...pictureName(texts.sectionRejected())} />
        )}
        <YStack f={1} miw={0}>
          <Text bold>{sectionName}</Text>
          {!isSubmitted && (
            <Caption fontWeight="$regular" color="$neutralGray600">
              {texts.notSubmitted()}
            </Caption>
          )}
        </YStack>
        <Chevron size={20} color={color.neutralGray800} />
      </ListItem>
      <AnswersSheet reportID={reportID} section={section} isOpen={isOpen} onClose={() => setIsOpen(false)} />
    </>
  );
}

/** On a small phone, half of the height would show one answer. */
const LEAST_HEIGHT = 360;

interface SheetProps extends SectionProps {
  isOpen: boolean;
  onClose: () => void;
}

function AnswersSheet({ reportID, section, isOpen, onClose }: SheetProps) {
  const { height } = useWindowDimensions();
  // Asked for before somebody opens the sheet: the leader looks at all of them.
  const query = useQuery(teamSummaryQueries.section(reportID, section.sectionIndex));
  // Needed only until there are answers. Once there is data, the sheet goes on showing it, even
  // while it is fetched again or if that fails.
  const state = useListState(query);
  // The sheet may take half of the window, but its limit doesn't go below the least height: a
  // window of 640 gives 360 instead of 320, and one of 900 gives 450.
  return (
    <TitledSheet title={section.sectionName} isOpen={isOpen} onClose={onClose} mah={Math.max(height / 2, LEAST_HEIGHT)}>
      <Decisions reportID={reportID} section={section} isUpToDate={!query.isFetching} onDone={onClose} />
      {query.data ? (
        <ScrollView fs={1} bounces={false} contentContainerStyle={{ padding: 16, paddingTop: 0, gap: 8 }}>
          {query.data.questions.map((question, index) => (
            <Answer key={index} question={question} />
          ))}
        </ScrollView>
      ) : (
        <ListNotice state={state} error={query.error} onRetry={() => void query.refetch()} />
      )}
    </TitledSheet>
  );
}

interface DecisionsProps extends SectionProps {
  /** Nobody decides about answers that are about to change. */
  isUpToDate: boolean;
  onDone: () => void;
}

function Decisions({ reportID, section, isUpToDate, onDone }: DecisionsProps) {
  const { LL } = useI18nContext();
  const texts = LL.schedule.schedule.teamAudit;
  const toast = useToastController();
  const tellFailure = useFailureToast();
  const { runWithConnectivityCheck } = useConnectivity();
  const isSubmitted = useIsSubmitted(reportID, section);
  // With this network mode a decision is tried at once, not held back until the network returns.
  // The global error handling is skipped because onError below tells of the failure.
  const { mutate, variables, isPending } = useSingleMutation({
    mutationKey: teamReportMutationKeys.reviewSection,
    networkMode: 'always',
    meta: { skipGlobalError: true },
    mutationFn: (decision: Decision) => reviewSection(reportID, section, decision),
    // The decision is taken from the mutation itself, since the section in the props may still
    // have its earlier status. The sheet is closed first, then the toast is shown.
    onSuccess: (_, decision) => {
      onDone();
      const title = decision === 'approved' ? texts.sectionApproved() : texts.sectionRejected();
      toast.show(title, { preset: 'success' });
    },
    // The sheet stays open after a failure, so the leader can press again.
    onError: (error) => tellFailure(error, LL.schedule.schedule.errorTitles.unexpectedError()),
  });
  // Counts the reviews under this key in the whole app, not just those of this sheet. While one
  // section is being decided, the buttons of the others are disabled too.
  const isBusy = useIsMutating({ mutationKey: teamReportMutationKeys.reviewSection }) > 0;

  const decisions = getDecisions(section.approvalStatus, isSubmitted);
  // Has to stay below the hooks: React needs the same hooks at each render, and the list of
  // decisions can become empty between two of them.
  if (decisions.length === 0) return null;
  // Has an entry for each decision that can be offered. A further kind of decision would need its
  // label and colour here.
  const looks = {
    approved: { label: texts.approve(), sign: color.indicatorgreen },
    rejected: { label: texts.reject(), sign: color.indicatorred },
  };
  // While a decision is on its way, all buttons are disabled, but only the pressed one shows the
  // spinner: variables holds the decision that was sent.
  return (
    <XStack gap="$tw3" px="$tw4" pb="$tw3">
      {decisions.map((decision) => (
        <Button
          key={decision}
          f={1}
          variant="outlined"
          boc={looks[decision].sign}
          color={looks[decision].sign}
          disabled={isBusy || !isUpToDate}
          icon={isPending && variables === decision && <Spinner />}
          onPress={runWithConnectivityCheck(() => mutate(decision))}
        >
          {looks[decision].label}
        </Button>
      ))}
    </XStack>
  );
}

/**
 * An answer that is one of these makes its question a binary one. Everything else, an empty answer
 * included, is treated as a number.
 */
const flags = ['green-flag', 'yellow-flag', 'red-flag'];

function Answer({ question: { content, answer, comment, uom } }: { question: SummaryQuestion }) {
  const { LL } = useI18nContext();
  const texts = LL.schedule.schedule.teamAudit;
  // The summary doesn't say of which type a question is.
  const type = flags.includes(answer) ? 'binary' : 'number';
  // Builds just enough of a question for the shared answer text. The unit is passed on only with
  // an answer: '5' with 'kg' keeps it, while an empty answer drops it, so no unit stands alone.
  const question: Question = { type, answer, comment, uom: answer && uom };
  // The text is trimmed before the check, so one of mere spaces also reads as no answer. The
  // comment line is left out for questions that isText accepts, and otherwise says so if there is
  // no comment.
  return (
    <YStack bg="$neutralGray100" br="$tw3" p="$tw3" gap="$tw1">
      <Text bold>{content}</Text>
      <Text>
        {LL.gallery.details.answer()}: {getAnswerText(question, LL).trim() || LL.issue.issues.issueDetails.noAnswer()}
      </Text>
      {!isText(question) && (
        <Text>
          {LL.questionnaire.comment()}: {comment || texts.noComment()}
        </Text>
      )}
    </YStack>
  );
}
