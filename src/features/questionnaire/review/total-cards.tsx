/*
 * Draws two cards of totals from counts that are passed in: one for the questions, whose rows lead
 * to a tab of the overview, and one for their files by kind. Neither card looks at the report
 * itself, so the counts must already agree with each other.
 */
import FileText from 'lucide-react-native/icons/file-text';
import ImageIcon from 'lucide-react-native/icons/image';
import Video from 'lucide-react-native/icons/video';

import { type getTotalAttachments } from '@/audits/attachments/report-files';
import { SectionCard } from '@/features/review/section-card';
import { useI18nContext } from '@/i18n/i18n-context';
import { color, Separator, Text, XStack, YStack } from '@/ui';
import { Pressable } from '@/ui/pressable';

interface QuestionsProps {
  answered: number;
  skipped: number;
  /**
   * Shown as given, not added up here: the caller has to keep it equal to answered plus skipped.
   */
  total: number;
  /** Not while the report can't be changed. */
  isDisabled: boolean;
  /**
   * Receives the tab of the pressed row; choosing the tab and opening the overview are left to the
   * caller.
   */
  onPress: (tab: 'answered' | 'unanswered') => void;
}

export function TotalQuestionsCard({ answered, skipped, total, isDisabled, onPress }: QuestionsProps) {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire;
  // The row labelled as skipped opens the unanswered tab. "as const" keeps the tabs as literal
  // types; widened to string, they would no longer fit onPress.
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
          <Pressable key={tab} h="$tw11" jc="space-between" disabled={isDisabled} onPress={() => onPress(tab)}>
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
 * Derived from the function that counts, so a change to its result shows up here as a type error.
 */
type Totals = ReturnType<typeof getTotalAttachments>['totalQuestionAttachments'];

/** How many files the questions have: signatures and selfies have their own place. */
export function TotalAttachmentsCard({ totalQuestionAttachments }: { totalQuestionAttachments: Totals }) {
  const { LL } = useI18nContext();
  const { photo, video, document } = totalQuestionAttachments;
  // The order is the order on the card. With 3 photos, 1 video and 2 documents the heading says 6
  // and the columns 3, 1 and 2; a kind without files still has its column, with 0.
  const kinds = [
    { Icon: ImageIcon, name: LL.media.image(), count: photo },
    { Icon: Video, name: LL.media.video(), count: video },
    { Icon: FileText, name: LL.media.document(), count: document },
  ];
  return (
    <SectionCard>
      <Text ta="center">
        {LL.questionnaire.summary.totalAttachments()} <Text bold>{photo + video + document}</Text>
      </Text>
      <XStack>
        {kinds.map(({ Icon, name, count }, place) => (
          <XStack key={place} role="img" aria-label={`${name}: ${count}`} f={1} ai="center" jc="center" gap="$tw2">
            {place > 0 && <Separator vertical pos="absolute" l={0} t={0} h="100%" />}
            <Icon size={20} color={color.primary} />
            <Text>{count}</Text>
          </XStack>
        ))}
      </XStack>
    </SectionCard>
  );
}
