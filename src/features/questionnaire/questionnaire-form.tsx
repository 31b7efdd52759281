import { useAtomValue } from 'jotai';
import { type ComponentProps, useEffect, useLayoutEffect, useRef } from 'react';
import { KeyboardAvoidingView, Platform, type ScrollView as ScrollViewRef } from 'react-native';

import { getQuestionFilePath } from '@/audits/attachments/attachment-names';
import { getFirebaseReportID } from '@/audits/reports/questionnaire-repository';
import { announce } from '@/platform/announce';
import { Prepared } from '@/platform/prepared';
import { useDrawnValue } from '@/platform/use-drawn-value';
import { ScrollView } from '@/ui';

import { IsQuestionShownProvider } from './question/questionnaire-question';
import { QuestionnaireQuestionContainer } from './questionnaire-question-container';
import { useReportAddress } from './report-address';
import { useReportForm } from './report-form';
import { useOpenReport } from './report-provider';

/** What is typed stays above the keyboard: iPhones move the content, on Android the view shrinks. */
export function QuestionnaireForm() {
  const getFilePath = useFilePaths();
  const scrollView = useRef<ScrollViewRef>(null);
  const scrolledBy = useRef(0);
  const scrollToTop = useRef(() => {
    // Browsers lay out the whole page before they scroll, even by nothing.
    if (scrolledBy.current > 0) scrollView.current?.scrollTo({ y: 0, animated: false });
  });
  return (
    <KeyboardAvoidingView enabled={Platform.OS === 'android'} behavior="height" style={{ flex: 1 }}>
      <ScrollView
        ref={scrollView}
        f={1}
        contentContainerStyle={{ flexGrow: 1 }}
        automaticallyAdjustKeyboardInsets
        keyboardShouldPersistTaps="handled"
        scrollEventThrottle={100}
        onScroll={({ nativeEvent }) => (scrolledBy.current = nativeEvent.contentOffset.y)}
      >
        <ActiveQuestion onOpen={scrollToTop.current} getFilePath={getFilePath} />
      </ScrollView>
    </KeyboardAvoidingView>
  );
}

type ActiveQuestionProps = Pick<ComponentProps<typeof QuestionnaireQuestionContainer>, 'getFilePath'> & {
  onOpen: () => void;
};

function ActiveQuestion({ onOpen, getFilePath }: ActiveQuestionProps) {
  const index = useAtomValue(useOpenReport().activeIndexAtom);
  const { questions } = useReportForm().getValues();
  const drawnIndex = useDrawnValue(index);
  useLayoutEffect(onOpen, [index, onOpen]);
  useSpokenStep(drawnIndex);
  // When one is on the screen, the next is made ready before anybody asks for it, and the one that was left goes.
  const positions = new Set(drawnIndex === undefined ? [index] : [drawnIndex, index, drawnIndex + 1]);
  return [...positions]
    .filter((position) => position < questions.length)
    .map((position) => (
      <Prepared key={position} isShown={position === index}>
        <IsQuestionShownProvider value={position === index}>
          <QuestionnaireQuestionContainer index={position} getFilePath={getFilePath} />
        </IsQuestionShownProvider>
      </Prepared>
    ));
}

/** The screen reader stays on "Next", and says the question to which that has led. */
function useSpokenStep(index: number | undefined) {
  const form = useReportForm();
  const last = useRef(index);
  useEffect(() => {
    const question = index === undefined ? undefined : form.getValues().questions[index];
    if (last.current !== undefined && last.current !== index && question) {
      announce(`${index! + 1}. ${question.content ?? ''}`);
    }
    last.current = index;
  }, [form, index]);
}

function useFilePaths() {
  const { siteID, auditType, sectionIndex } = useReportAddress();
  const id = useAtomValue(useOpenReport().idAtom);
  const firebaseReportID = auditType === 'team' ? getFirebaseReportID(id) : id;
  return (position: number, followUpPosition?: number) =>
    getQuestionFilePath({ siteID, firebaseReportID, sectionIndex, position, followUpPosition });
}
