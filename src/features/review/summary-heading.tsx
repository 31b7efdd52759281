/*
 * Shows the site, the audit's name and the time it began in one card, with a shop icon at the
 * side. The texts come from the props, apart from the label before the time, which useReviewTexts
 * supplies.
 */
import MapPin from 'lucide-react-native/icons/map-pin';
import Store from 'lucide-react-native/icons/store';

import { dayjs } from '@/domain/dates';
import { color, Text, Title, XStack, YStack } from '@/ui';

import { useReviewTexts } from './review-texts';
import { SectionCard } from './section-card';

interface Props {
  siteName?: string;
  auditName?: string;
  startDateTime?: string;
}

/** Which audit it is. */
export function SummaryHeading({ siteName, auditName, startDateTime }: Props) {
  const { begunText } = useReviewTexts();
  // Taking the free width with a minimum of 0 lets the text column shrink, so a long name wraps
  // instead of pushing the icon out. Without a start the last line is left out.
  return (
    <SectionCard fd="row" ai="center" gap="$tw3">
      <YStack f={1} miw={0} gap="$tw1">
        <XStack ai="center" gap="$tw2">
          <MapPin size={18} color={color.primary} />
          <Title f={1}>{siteName}</Title>
        </XStack>
        <Text>{auditName}</Text>
        {startDateTime && (
          <Text caption gray>
            {begunText()}: {dayjs(startDateTime).format('hh:mm A Z')}
          </Text>
        )}
      </YStack>
      <YStack p="$tw3" br="$tw16" bg="$primary50">
        <Store size={32} color={color.primary} />
      </YStack>
    </SectionCard>
  );
}
