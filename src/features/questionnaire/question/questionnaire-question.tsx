import { type ComponentType, createContext, type ReactNode, useContext } from 'react';
import { Text, View } from 'react-native';

import { type FieldPath } from '@/audits/answering/entry-form';
import { type QuestionTypes } from '@/domain/question-types';
import { QuestionnaireAttachments } from '@/features/questionnaire/attachments/questionnaire-attachments';
import { ReferenceLink } from '@/features/questionnaire/attachments/reference-link';
import { Prepared } from '@/platform/prepared';
import { useDrawnValue } from '@/platform/use-drawn-value';

import { AttachmentReminder } from './attachment-reminder';
import {
  QuestionBinary,
  QuestionBinaryWithRedFlag,
  QuestionMultipleChoice,
  QuestionMultipleChoiceScore,
} from './choice-inputs';
import { look } from './look';
import { NotApplicableOption } from './not-applicable-option';
import { OpenQuestionProvider, useOpenedQuestion, useQuestion } from './open-question';
import { QuestionCategory } from './question-category';
import { QuestionChecklist } from './question-checklist';
import { QuestionDateTime } from './question-date-time';
import { QuestionNumber } from './question-number';
import { QuestionPriority } from './question-priority';
import { QuestionRangeFlag } from './question-range-flag';
import { QuestionRecommendation } from './question-recommendation';
import { QuestionScore } from './question-score';
import { QuestionComment, QuestionOpen } from './question-text';

type Inputs = Partial<Record<QuestionTypes, ComponentType>>;

const choiceInputs: Inputs = {
  binary: QuestionBinary,
  'binary-with-red-flag': QuestionBinaryWithRedFlag,
  score: QuestionScore,
  'multiple-choice': QuestionMultipleChoice,
  'multiple-choice-score': QuestionMultipleChoiceScore,
  checklist: QuestionChecklist,
  'date-time': QuestionDateTime,
};

/** "Not applicable" stands above their fields. */
const numberInputs: Inputs = { number: QuestionNumber, 'range-flag': QuestionRangeFlag };

interface Props {
  path: FieldPath;
  /** A follow-up question has the number of its question and a letter. */
  questionNumber: number | string;
  /** What the names of its files begin with. */
  filePath: string;
}

/** One question with everything that can be entered for it. */
export function QuestionnaireQuestion({ path, questionNumber, filePath }: Props) {
  const opened = useOpenedQuestion(path);
  const { type, content, reference } = opened.question;
  const ChoiceInput = choiceInputs[type];
  const AnswerInput = ChoiceInput ?? numberInputs[type];
  return (
    <OpenQuestionProvider value={opened}>
      <View style={look.frame}>
        <View style={look.close}>
          <QuestionCategory />
          <Text role="heading" aria-level={2} style={look.title}>
            {questionNumber}. {content}
          </Text>
          {!!reference && <ReferenceLink reference={reference} />}
        </View>
        <View style={[look.column, !AnswerInput && look.growing]}>
          {AnswerInput ? <AnswerInput /> : <QuestionOpen />}
          {ChoiceInput && <NotApplicableOption />}
        </View>
        <Late>
          <Additions hasComment={AnswerInput !== undefined} filePath={filePath} />
        </Late>
      </View>
    </OpenQuestionProvider>
  );
}

const IsQuestionShownContext = createContext(true);
export const IsQuestionShownProvider = IsQuestionShownContext.Provider;

/** Comes a moment after the question, so that a step to the next one shows that at once. */
function Late({ children }: { children: ReactNode }) {
  const isShown = useContext(IsQuestionShownContext);
  const wasShown = useDrawnValue(isShown);
  return wasShown !== undefined && <Prepared isShown={isShown && wasShown}>{children}</Prepared>;
}

/** What can be added to an answer. */
function Additions({ hasComment, filePath }: { hasComment: boolean; filePath: string }) {
  const { potentialRemedies } = useQuestion().question;
  return (
    <>
      <QuestionPriority />
      {/* Every other answer is a text, and stands where a comment would. */}
      {hasComment && <QuestionComment />}
      <AttachmentReminder />
      {!!potentialRemedies?.length && <QuestionRecommendation />}
      <QuestionnaireAttachments filePath={filePath} />
    </>
  );
}
