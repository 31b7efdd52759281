/*
 * Shows what tells the user about a condition or about progress: alerts, progress bars, spinners
 * and flag summaries. The three bars share one value, which a button moves on, so they can be
 * compared at the same state. The rest is fixed.
 */
import LoaderCircle from 'lucide-react-native/icons/loader-circle';
import { useState } from 'react';

import { Alert, Button, color, FlagSummary, Progress, ProgressBar, Spinner, YStack } from '@/ui';

import { Example, Group } from './examples';

/**
 * `as const` keeps the literal types, without which each entry would be a plain string and not fit
 * `variant`.
 */
const looks = ['info', 'success', 'warning', 'error'] as const;
/**
 * The empty list in the middle goes with the first summary, which is given no yellow total either.
 */
const questionList = { greenFlagQuestions: [1], yellowFlagQuestions: [], redFlagQuestions: [1] };

export function NoticeExamples() {
  // Each press adds 20, and the remainder by 120 starts over after a full bar: 40, 60, 80, 100,
  // then 120 % 120 = 0. With 100 as the divisor the full bar would never be seen.
  const [progress, setProgress] = useState(40);

  // `Alert.Icon` is used empty and with an icon of its own, and `Alert.Close` empty and with a
  // text in it. The alert about downloading has no `variant` and no way to close it.
  return (
    <Group name="Notices and progress">
      <Example about="Inline alerts: a condition that holds on this screen">
        <YStack w="100%" gap="$tw2">
          {looks.map((variant) => (
            <Alert key={variant} variant={variant}>
              <Alert.Icon />
              <Alert.Text>
                The look &quot;{variant}&quot;, with a text that goes on for a second line on a phone
              </Alert.Text>
              <Alert.Close />
            </Alert>
          ))}
          <Alert>
            <Alert.Icon>
              <LoaderCircle />
            </Alert.Icon>
            <Alert.Text>Downloading the section</Alert.Text>
          </Alert>
          <Alert variant="error">
            <Alert.Icon />
            <Alert.Text>The section could not be downloaded</Alert.Text>
            <Alert.Close>Retry</Alert.Close>
          </Alert>
        </YStack>
      </Example>
      <Example about="Progress: the bar, the same with its percentage, and the kit's own one">
        <YStack w="100%" gap="$tw3" ai="flex-start">
          <ProgressBar progress={progress} aria-label="Uploaded" />
          <ProgressBar progress={progress} textColor="$neutralGray800" aria-label="Uploaded" />
          <Progress value={progress} aria-label="Uploaded">
            <Progress.Indicator bg="$secondary" br="$tw2" transition="bouncy" />
          </Progress>
          <Button variant="outlined" onPress={() => setProgress((progress + 20) % 120)}>
            Go on
          </Button>
        </YStack>
      </Example>
      <Example about="Spinners, small and large">
        <Spinner color={color.primary} />
        <Spinner size="large" color={color.primary} />
      </Example>
      <Example about="Flag summary: how many answers have which flag; without a list of questions it only counts">
        <FlagSummary totalGreenFlag={12} totalRedFlag={3} questionList={questionList} />
        <FlagSummary totalGreenFlag={104} totalYellowFlag={112} totalRedFlag={230} />
      </Example>
    </Group>
  );
}
