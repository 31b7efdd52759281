/*
 * Draws three counters in a row, each a button whose press writes its colour to a shared atom.
 * Nothing here shows the questions: that is left to whatever reads the atom. The atom belongs to
 * no single summary, so summaries under the same store write to the same one.
 */
import { atom, useSetAtom } from 'jotai';
import { Separator, XStack } from 'tamagui';

import { useI18nContext } from '@/i18n/i18n-context';

import { FlagVariant } from './glyphs';
import { Pressable } from './pressable';
import { Text } from './text';
import { color } from './tokens';

/**
 * These names are also parts of keys: 'green' leads to `greenFlagQuestions`, to `indicatorgreen`
 * among the colours and to its translation. A new colour needs all three.
 */
type FlagColor = 'green' | 'yellow' | 'red';

/** The questions of one colour that the summary shows in a sheet. */
export const isQuestionListOpenAtom = atom<{ isOpen: boolean; flagColor?: FlagColor }>({
  isOpen: false,
  flagColor: 'green',
});

interface Props {
  totalGreenFlag?: number;
  totalYellowFlag?: number;
  totalRedFlag?: number;
  /** Without it the counters only show their counts. */
  questionList?: { [Color in FlagColor as `${Color}FlagQuestions`]?: readonly unknown[] };
  /**
   * While it is set, a press does nothing, unless `isModified` is set as well.
   */
  isPendingUpload?: boolean;
  isModified?: boolean;
  score?: number;
}

/** How many answers have a green, yellow and red flag. A press opens the list of their questions. */
export function FlagSummary({
  totalGreenFlag,
  totalYellowFlag,
  totalRedFlag,
  questionList,
  isPendingUpload,
  isModified,
}: Props) {
  const { LL } = useI18nContext();
  const setQuestionList = useSetAtom(isQuestionListOpenAtom);

  // A missing total counts as 0. A counter is disabled without `questionList` or when its own list
  // is empty; a colour that has no entry there stays enabled. A pending upload doesn't disable it,
  // the press is just ignored.
  const counter = (flagColor: FlagColor, count = 0) => (
    <FlagCounter
      flagColor={flagColor}
      name={LL.questionnaire.flag[flagColor]()}
      count={count}
      disabled={!questionList || questionList[`${flagColor}FlagQuestions`]?.length === 0}
      onPress={() => {
        if (!isPendingUpload || isModified) {
          setQuestionList({ isOpen: true, flagColor });
        }
      }}
    />
  );

  return (
    <XStack ai="center" maw="100%">
      {counter('green', totalGreenFlag)}
      <CounterSeparator />
      {counter('yellow', totalYellowFlag)}
      <CounterSeparator />
      {counter('red', totalRedFlag)}
    </XStack>
  );
}

/** The space between two counters gives way when large counts need it. */
function CounterSeparator() {
  // Starts 59 wide and may shrink to 5. Stretching gives the vertical line the height of the row.
  return (
    <XStack w={59} miw={5} fs={1} als="stretch" jc="center">
      <Separator vertical />
    </XStack>
  );
}

interface CounterProps {
  flagColor: FlagColor;
  name: string;
  count: number;
  disabled: boolean;
  onPress: () => void;
}

/**
 * The label joins name and number, as in "Yellow Flag: 5", since the picture and the bare number
 * don't say the colour to a screen reader.
 */
function FlagCounter({ flagColor, name, count, disabled, onPress }: CounterProps) {
  return (
    <Pressable
      bg="#f0f0f0"
      py={8}
      px={14}
      br={10}
      elevationAndroid={5}
      shadowColor="#000"
      shadowOffset={{ width: 0, height: 4 }}
      shadowOpacity={0.2}
      shadowRadius={5}
      disabled={disabled}
      aria-disabled={disabled}
      aria-label={`${name}: ${count}`}
      onPress={onPress}
    >
      <FlagVariant color={color[`indicator${flagColor}`]} />
      <Text ml="$2" fontSize="$7" lineHeight="$8">
        {count}
      </Text>
    </Pressable>
  );
}
