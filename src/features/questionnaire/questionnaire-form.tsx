import { useAtomValue } from 'jotai';
import { type ComponentProps, useLayoutEffect, useRef } from 'react';
import { KeyboardAvoidingView, Platform, type ScrollView as ScrollViewRef } from 'react-native';

import { getQuestionFilePath } from '@/audits/attachments/attachment-names';
import { activeQuestionIndexAtom } from '@/audits/questionnaires/questionnaire-state';
import { getFirebaseReportID } from '@/audits/reports/questionnaire-repository';
import { ScrollView } from '@/ui';

import { QuestionnaireQuestionContainer } from './questionnaire-question-container';
import { useReportAddress } from './report-address';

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
  const index = useAtomValue(activeQuestionIndexAtom);
  useLayoutEffect(onOpen, [index, onOpen]);
  return <QuestionnaireQuestionContainer key={index} index={index} getFilePath={getFilePath} />;
}

function useFilePaths() {
  const { siteID, firebaseReportID, auditType } = useReportAddress();
  const reportID = auditType === 'team' ? getFirebaseReportID(firebaseReportID) : firebaseReportID;
  return (index: number, followUpPosition?: number) => getQuestionFilePath(siteID, reportID, index, followUpPosition);
}
