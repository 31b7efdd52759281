import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';

import { type FlagCount } from '@/domain/answer-flag';
import { useI18nContext } from '@/i18n/i18n-context';
import { color, Separator, Text, XStack, YStack } from '@/ui';
import { FlagVariant } from '@/ui/glyphs';
import { Pressable } from '@/ui/pressable';

import { type OverviewSection } from './overview-sections';

interface Props {
  section: OverviewSection;
  tabLabel: string;
  /** The flags of the whole category, whatever is listed. */
  flagCount?: Partial<FlagCount>;
  isOpen: boolean;
  onPress: () => void;
}

export function QuestionnaireOverviewSectionHeader({ section, tabLabel, flagCount, isOpen, onPress }: Props) {
  const { LL } = useI18nContext();
  const Chevron = isOpen ? ChevronUp : ChevronDown;
  return (
    <Pressable
      px="$tw4"
      py="$tw3"
      bg="$neutralGray100"
      borderTopWidth={1}
      boc="$neutralGray200"
      aria-expanded={isOpen}
      onPress={onPress}
    >
      <YStack f={1} miw={0} gap="$tw2">
        <XStack ai="center" gap="$tw2">
          <Text f={1} bold ta="left">
            {section.title || LL.issue.issues.filter.others()}
          </Text>
          <Chevron size={20} color={color.neutralGray800} />
        </XStack>
        <XStack ai="center" jc="space-between" gap="$tw2">
          <XStack ai="center" gap="$tw2">
            {(['green', 'yellow', 'red'] as const).map((flag, place) => (
              <XStack key={flag} ai="center" gap="$tw1">
                {place > 0 && <Separator vertical h={16} mr="$tw1" />}
                <FlagVariant size={18} color={color[`indicator${flag}`]} aria-label={LL.questionnaire.flag[flag]()} />
                <Text>{flagCount?.[`${flag}-flag`] ?? 0}</Text>
              </XStack>
            ))}
          </XStack>
          <Text ta="right" fs={1}>
            {tabLabel}:{' '}
            <Text bold>
              {section.questions.length}/{section.total}
            </Text>
          </Text>
        </XStack>
      </YStack>
    </Pressable>
  );
}
