import { useAtomValue } from 'jotai';
import { KeyboardAvoidingView, Platform } from 'react-native';

import { activeQuestionIndexAtom } from '@/audits/questionnaires/questionnaire-state';
import { ScrollView } from '@/ui';

import { QuestionnaireQuestionContainer } from './questionnaire-question-container';

/** What is typed stays above the keyboard: iPhones move the content, on Android the view shrinks. */
export function QuestionnaireForm() {
  const activeIndex = useAtomValue(activeQuestionIndexAtom);
  return (
    <KeyboardAvoidingView enabled={Platform.OS === 'android'} behavior="height" style={{ flex: 1 }}>
      <ScrollView
        // Each question begins at its top.
        key={activeIndex}
        f={1}
        automaticallyAdjustKeyboardInsets
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={{ flexGrow: 1 }}
      >
        <QuestionnaireQuestionContainer index={activeIndex} />
      </ScrollView>
    </KeyboardAvoidingView>
  );
}
