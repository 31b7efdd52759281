/*
 * Shows a sheet with the questions of one flag colour, steered by an atom that it shares with the
 * flag summary. The atom says whether the sheet is open and which colour picks the list. A press
 * on a row closes the sheet and opens that question in the report.
 */
import { useAtom } from 'jotai';
import { useState } from 'react';

import { useOpenQuestion } from '@/features/questionnaire/use-open-question';
import { useI18nContext } from '@/i18n/i18n-context';
import { ScrollView } from '@/ui';
import { isQuestionListOpenAtom } from '@/ui/flag-summary';
import { TitledSheet } from '@/ui/titled-sheet';

import { type ListedQuestion } from './listed-questions';
import { QuestionRow } from './question-row';

/**
 * The keys are built from the colour, so 'red' finds redFlagQuestions. All three lists must be
 * there, even if empty.
 */
interface Props {
  questionsList: Record<`${'green' | 'yellow' | 'red'}FlagQuestions`, ListedQuestion[]>;
}

/** The questions with one flag colour. The flag summary opens it. */
export function FlagsQuestionsList({ questionsList }: Props) {
  const { LL } = useI18nContext();
  const [{ isOpen, flagColor = 'green' }, setOpen] = useAtom(isQuestionListOpenAtom);
  // Keeps the colour, as without it title and rows would fall back to green on closing.
  const close = () => setOpen({ isOpen: false, flagColor });
  const openQuestion = useOpenQuestion();
  return (
    <TitledSheet title={LL.questionnaire.overview[flagColor]()} isOpen={isOpen} onClose={close} height={70}>
      <Rows
        questions={questionsList[`${flagColor}FlagQuestions`]}
        onOpen={(position) => {
          close();
          openQuestion(position);
        }}
      />
    </TitledSheet>
  );
}

/**
 * onOpen gets the position in the report, not the place in this list.
 */
interface RowsProps {
  questions: ListedQuestion[];
  onOpen: (position: number) => void;
}

/** On phones a sheet lies outside the screen, and doesn't find its report. */
function Rows({ questions, onOpen }: RowsProps) {
  // Keyed by no and not by position, since a follow-up shares the position of its question: "3"
  // and "3a" both have 2.
  const [folded, setFolded] = useState<Record<string, boolean>>({});
  return (
    <ScrollView>
      {questions.map(({ no, position, question }, place) => (
        <QuestionRow
          key={no}
          no={place + 1}
          question={question}
          answer={{
            isFolded: folded[no] ?? false,
            onToggle: () => setFolded((before) => ({ ...before, [no]: !before[no] })),
          }}
          onPress={() => onOpen(position)}
        />
      ))}
    </ScrollView>
  );
}
