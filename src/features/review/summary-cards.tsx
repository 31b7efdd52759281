/*
 * Three cards that sum up an audit: how long it took, how many questions were answered or skipped,
 * and how many files hang on the questions. Each gets plain values through its props, holds no
 * state of its own, and turns them into a short array that it maps to rows or columns. The cards
 * don't depend on one another. Only the questions card reports back, by passing the tab of the
 * pressed row to its caller.
 */
import FileText from 'lucide-react-native/icons/file-text';
import ImageIcon from 'lucide-react-native/icons/image';
import Video from 'lucide-react-native/icons/video';

import { type getTotalAttachments } from '@/audits/attachments/report-files';
import { dayjs } from '@/domain/dates';
import { convertMinutesToTimeString } from '@/domain/durations';
import { useI18nContext } from '@/i18n/i18n-context';
import { color, Separator, Text, View, XStack, YStack } from '@/ui';
import { Pressable } from '@/ui/pressable';

import { SectionCard } from './section-card';

/** From the beginning of an audit to its end, or until now. */
export function ReportDurationCard({ startDateTime, endDateTime }: { startDateTime: string; endDateTime?: string }) {
  // Without an end, dayjs(undefined) is the present moment, so the card shows the time spent so
  // far. That moment is taken anew at each render, but nothing here starts a timer: the figure
  // stands still between renders.
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.summary;
  const start = dayjs(startDateTime);
  const end = dayjs(endDateTime);
  // The order matters: the first moment is aligned to the left and the second to the right, under
  // the two ends of the line. The labels are also the keys, so they must differ.
  const moments = [
    { label: texts.startDate(), time: start },
    { label: texts.endDate(), time: end },
  ];
  // The difference is cut to whole minutes: 45 minutes and 50 seconds count as 45. In the time
  // format the brackets keep GMT as plain letters, and Z adds the offset, as in "GMT+07:00".
  return (
    <SectionCard gap="$tw2">
      <Text ta="center">
        {texts.timeTaken()} <Text bold>{convertMinutesToTimeString(end.diff(start, 'minute'))}</Text>
      </Text>
      <XStack ai="center" px="$tw8">
        <View w={10} h={10} br={5} bg="$primary" />
        <View f={1} h={2} bg="$primary" />
        <View w={10} h={10} br={5} bg="$primary" />
      </XStack>
      <XStack jc="space-between" gap="$tw2">
        {moments.map(({ label, time }, place) => (
          <YStack key={label} fs={1} ai={place === 0 ? 'flex-start' : 'flex-end'}>
            <Text caption gray>
              {label}
            </Text>
            <Text caption bold>
              {time.format('DD MMMM YYYY')}
            </Text>
            <Text caption bold>
              {time.format('hh:mm A [GMT]Z')}
            </Text>
          </YStack>
        ))}
      </XStack>
    </SectionCard>
  );
}

interface QuestionsProps {
  answered: number;
  skipped: number;
  total: number;
  /** Not while the report can't be changed. */
  isDisabled: boolean;
  onPress: (tab: 'answered' | 'unanswered') => void;
}

/**
 * The total is shown as it comes, not added up from the other two, so the caller has to keep the
 * three in step.
 */
export function TotalQuestionsCard({ answered, skipped, total, isDisabled, onPress }: QuestionsProps) {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire;
  // With "as const" each tab keeps its literal type, which onPress asks for; as a plain string it
  // wouldn't compile. The skipped count leads to the tab "unanswered".
  const rows = [
    { tab: 'answered', label: texts.overview.answered(), count: answered },
    { tab: 'unanswered', label: texts.summary.skipped(), count: skipped },
  ] as const;
  return (
    <SectionCard fd="row" ai="center" gap="$tw4">
      <YStack f={1} ai="center">
        <Text fontSize={32} lineHeight={40} bold>
          {total}
        </Text>
        <Text caption ta="center">
          {texts.summary.totalQuestions()}
        </Text>
      </YStack>
      <Separator vertical als="stretch" />
      <YStack f={1}>
        {rows.map(({ tab, label, count }) => (
          <Pressable key={tab} py="$tw2" jc="space-between" disabled={isDisabled} onPress={() => onPress(tab)}>
            <Text
              color={isDisabled ? '$neutralGray800' : '$primary600'}
              textDecorationLine={isDisabled ? 'none' : 'underline'}
            >
              {label}
            </Text>
            <Text bold>{count}</Text>
          </Pressable>
        ))}
      </YStack>
    </SectionCard>
  );
}

/**
 * Taken from the function that counts, by a type-only import, so the card follows its result
 * without loading it.
 */
type Totals = ReturnType<typeof getTotalAttachments>['totalQuestionAttachments'];

/** Of the questions: signatures and selfies have their own place. */
export function TotalAttachmentsCard({ totalQuestionAttachments }: { totalQuestionAttachments: Totals }) {
  const { LL } = useI18nContext();
  const { photo, video, document } = totalQuestionAttachments;
  // A fixed order, so the place can be the key. A line is drawn before each kind but the first: 3
  // photos, 1 video and 2 documents show as 3 | 1 | 2 under a total of 6.
  const kinds = [
    { Icon: ImageIcon, count: photo },
    { Icon: Video, count: video },
    { Icon: FileText, count: document },
  ];
  return (
    <SectionCard>
      <Text ta="center">
        {LL.questionnaire.summary.totalAttachments()} <Text bold>{photo + video + document}</Text>
      </Text>
      <XStack>
        {kinds.map(({ Icon, count }, place) => (
          <XStack key={place} f={1} ai="center" jc="center" gap="$tw2">
            {place > 0 && <Separator vertical pos="absolute" l={0} t={0} h="100%" />}
            <Icon size={20} color={color.primary} />
            <Text>{count}</Text>
          </XStack>
        ))}
      </XStack>
    </SectionCard>
  );
}
