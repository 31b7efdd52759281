import ChevronsDownUp from 'lucide-react-native/icons/chevrons-down-up';
import ChevronsUpDown from 'lucide-react-native/icons/chevrons-up-down';
import { type ReactNode, useMemo, useState } from 'react';

import { QuestionnaireOverviewTab } from '@/audits/answering/questionnaire-state';
import { getQuestionFlagCountPerCategory } from '@/domain/flag-counts';
import { useGoBack, useReportAddress } from '@/features/questionnaire/report-address';
import { useReport } from '@/features/questionnaire/report-provider';
import { SectionResetAlertDialog } from '@/features/questionnaire/section-reset-alert-dialog';
import { useOpenQuestion } from '@/features/questionnaire/use-open-question';
import { useI18nContext } from '@/i18n/i18n-context';
import {
  Button,
  color,
  Label,
  ListEmptyItem,
  Screen,
  ScreenHeader,
  Sheet,
  Switch,
  Tabs,
  VirtualList,
  XStack,
  YStack,
} from '@/ui';
import { useRoomForTexts } from '@/ui/use-room-for-texts';

import { isReviewAllowed, type ListedQuestion } from './listed-questions';
import { NoQuestionsSign } from './no-questions-sign';
import { type OverviewSection } from './overview-sections';
import { QuestionRow } from './question-row';
import { QuestionnaireOverviewSectionHeader } from './questionnaire-overview-section-header';
import { ReportScreen } from './report-screen';
import { useOpenSummary } from './use-open-summary';
import { useOverview } from './use-overview';

type Row = { kind: 'header'; section: OverviewSection } | { kind: 'question'; listed: ListedQuestion };

interface Props {
  /** What a section of a team audit has in place of the way to the review. */
  children?: ReactNode;
}

/** All questions of a report by category: what is answered, and what is still to do. */
export function QuestionnaireOverviewScreen({ children }: Props) {
  const { LL } = useI18nContext();
  const goBack = useGoBack();
  return (
    <Screen>
      <ScreenHeader>
        <ScreenHeader.BackButton onPress={goBack} />
        <ScreenHeader.Title>{LL.questionnaire.questionsList()}</ScreenHeader.Title>
      </ScreenHeader>
      <ReportScreen>
        <Overview>{children}</Overview>
      </ReportScreen>
    </Screen>
  );
}

function Overview({ children }: Props) {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.overview;
  const { auditType } = useReportAddress();
  const { questions } = useReport();
  const openQuestion = useOpenQuestion();
  const openSummary = useOpenSummary();
  const flagCounts = useMemo(() => getQuestionFlagCountPerCategory(questions), [questions]);
  const overview = useOverview(questions);
  const [folded, setFolded] = useState<Record<string, boolean>>({});

  const { activeTab, sections, closed, tabItems } = overview;
  const isAnswered = activeTab === QuestionnaireOverviewTab.ANSWERED;
  const rows = sections.flatMap((section): Row[] => [
    { kind: 'header', section },
    ...(closed.has(section.title) ? [] : section.questions.map((listed) => ({ kind: 'question' as const, listed }))),
  ]);

  const drawRow = (row: Row) => {
    if (row.kind === 'header') {
      const { title } = row.section;
      return (
        <QuestionnaireOverviewSectionHeader
          section={row.section}
          tabLabel={isAnswered ? texts.answered() : texts.unanswered()}
          flagCount={flagCounts[title]}
          isOpen={!closed.has(title)}
          onPress={() => overview.toggle(title)}
        />
      );
    }
    const { no, question, isFollowUp, position } = row.listed;
    const isFolded = folded[no] ?? false;
    const onToggle = () => setFolded((before) => ({ ...before, [no]: !isFolded }));
    return (
      <QuestionRow
        no={no}
        question={question}
        isIndented={isFollowUp}
        answer={isAnswered ? { isFolded, onToggle } : undefined}
        onPress={() => openQuestion(position)}
      />
    );
  };

  return (
    <>
      <SectionResetAlertDialog />
      <YStack p="$tw4" gap="$tw3">
        <Tabs color="primary-invert" tabs={tabItems} activeTab={activeTab} />
        {auditType === 'team' ? (
          children
        ) : (
          <Button disabled={!isReviewAllowed(questions)} onPress={openSummary}>
            {LL.questionnaire.summary.reviewReport()}
          </Button>
        )}
      </YStack>
      <Sheet.SearchBar search={overview.search} onSearch={overview.setSearch} placeholder={texts.search()} />
      <XStack ai="center" jc="space-between" px="$tw4" py="$tw2" gap="$tw2">
        <XStack ai="center" gap="$tw2" fs={1}>
          <Switch
            id="required-only"
            size="$2"
            aria-label={texts.onlyRequired()}
            checked={overview.isRequiredOnly}
            onCheckedChange={overview.setIsRequiredOnly}
          >
            <Switch.Thumb />
          </Switch>
          <Label htmlFor="required-only" fs={1}>
            {texts.onlyRequired()}
          </Label>
        </XStack>
        <Button
          variant="link"
          px={0}
          icon={
            overview.isAllClosed ? (
              <ChevronsUpDown size={18} color={color.primary} />
            ) : (
              <ChevronsDownUp size={18} color={color.primary} />
            )
          }
          onPress={overview.toggleAll}
        >
          {overview.isAllClosed ? texts.expandAll() : texts.collapseAll()}
        </Button>
      </XStack>
      <VirtualList
        // Each tab begins at its top: one list for both keeps a category in view that both have.
        key={activeTab}
        data={rows}
        extraData={[folded, closed]}
        keyExtractor={(row) => (row.kind === 'header' ? `category ${row.section.title}` : row.listed.no)}
        getItemType={({ kind }) => kind}
        renderItem={({ item }) => drawRow(item)}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ paddingBottom: 16 }}
        ListEmptyComponent={
          <NoQuestions description={isAnswered ? texts.noQuestion.answered() : texts.noQuestion.unanswered()} />
        }
      />
    </>
  );
}

function NoQuestions({ description }: { description: string }) {
  const { LL } = useI18nContext();
  const room = useRoomForTexts();
  // Above the list stands so much that a low screen has no room for both.
  const size = room < 400 ? 0 : room < 700 ? 80 : 150;
  return (
    <ListEmptyItem title={LL.questionnaire.overview.noQuestion.title()} description={description} height={size}>
      {size > 0 && <NoQuestionsSign size={size} />}
    </ListEmptyItem>
  );
}
