/*
 * Shows a survey question by question in a modal dialog. The state comes from one call of
 * `useSurvey` and is spread over two parts: the page shows the question, its input and a fault,
 * and the footer counts and moves between pages. Entries and presses go back through the functions
 * in that same state. Only the close button passes it by and calls the controller directly.
 */
import X from 'lucide-react-native/icons/x';
import { useWindowDimensions } from 'react-native';

import { useI18nContext } from '@/i18n/i18n-context';
import { npsController } from '@/services/nps-controller';
import { type OpenSurvey } from '@/services/survey/open-survey';
import { AlertDialog, Button, color, Spinner, Text, XStack, YStack } from '@/ui';
import SvgComponent from '@/ui/logo';
import { useSpokenNames } from '@/ui/spoken-names';

import { FadingScrollView } from './fading-scroll-view';
import { QuestionInput } from './question-input';
import { type Survey, useSurvey } from './use-survey';

/** The height of the question, where there is room for it. */
const CONTENT_HEIGHT = 270;

/** Lies over every screen until the survey is answered or dismissed. */
export default function SurveyDialog({ survey }: { survey: OpenSurvey }) {
  // `open` is fixed, so the dialog goes away only when its parent stops drawing it.
  return (
    // A press beside it, Escape or Back would lose the answers.
    <AlertDialog open onOpenChange={() => undefined}>
      <AlertDialog.Portal>
        <AlertDialog.Overlay />
        <AlertDialog.Content bordered w="80%" miw={280} maw="$page" gap="$tw4">
          <SurveyContent survey={survey} />
        </AlertDialog.Content>
      </AlertDialog.Portal>
    </AlertDialog>
  );
}

function SurveyContent({ survey }: { survey: OpenSurvey }) {
  const state = useSurvey(survey);
  const names = useSpokenNames();
  // The key mounts a new page for each question: the entry transition plays again and the scroll
  // view starts at the top. The footer has no key and stays mounted.
  return (
    <>
      <XStack ai="center" jc="space-between">
        <SvgComponent width={150} height={40} />
        <Button variant="ghost" w={44} h={44} p={0} aria-label={names.close} onPress={npsController.dismiss}>
          <X size={24} color={color.neutralGray800} />
        </Button>
      </XStack>
      <QuestionPage key={state.page.id} {...state} />
      <QuestionFooter {...state} />
    </>
  );
}

/**
 * `fault` picks a text from the form errors. It stands outside the scroll view, so it stays in
 * sight however long the question is.
 */
function QuestionPage({ page, answer, enter, fault }: Survey) {
  const { LL } = useI18nContext();
  const { height } = useWindowDimensions();
  // In a window 800 high the smaller of 270 and 400 gives 270; at 480 it is 240, and what doesn't
  // fit scrolls.
  return (
    // All questions have one height, so that the buttons below stay under the finger.
    <YStack h={Math.min(CONTENT_HEIGHT, height * 0.5)} transition="quick" enterStyle={{ opacity: 0, x: 40 }}>
      <FadingScrollView>
        <YStack gap="$tw3" pb="$tw1">
          <AlertDialog.Title lineHeight="$title" color={fault ? '$red10' : '$neutralGray800'}>
            {page.question.content}
          </AlertDialog.Title>
          <QuestionInput page={page} answer={answer} onChange={enter} />
        </YStack>
      </FadingScrollView>
      {fault && (
        <Text caption color="$red10" role="alert">
          {LL.form.error[fault]()}
        </Text>
      )}
    </YStack>
  );
}

/** Its texts are English in every language. */
function QuestionFooter({ number, total, isLast, isSending, goOn, goBack }: Survey) {
  // A missing `goBack` means there is no way back, so no button is drawn. While sending, both
  // buttons are disabled, which keeps a second press from sending again. `isLast` changes only the
  // word: `goOn` is called either way.
  return (
    <XStack ai="center" gap="$tw2">
      <Text caption gray f={1}>
        {number} of {total}
      </Text>
      {goBack && (
        <Button variant="link" disabled={isSending} onPress={goBack}>
          Back
        </Button>
      )}
      <Button disabled={isSending} icon={isSending && <Spinner color="$shade0" />} onPress={goOn}>
        {isLast ? 'Submit' : 'Next'}
      </Button>
    </XStack>
  );
}
