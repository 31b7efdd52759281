/*
 * Draws one group of audits as a coloured tile and hands the whole card back on a press, so the
 * parent has its `filter` at hand without looking it up.
 */
import { TileCard } from '@/ui/tile-card';

import { type ScheduleCard } from './schedule-cards';

export function ScheduleCardItem({ card, onPress }: { card: ScheduleCard; onPress: (card: ScheduleCard) => void }) {
  const { label, count, color, Icon } = card;
  return (
    <TileCard bg={color} mih="$tw24" flexGrow={1} m="$tw2" jc="space-between" onPress={() => onPress(card)}>
      <TileCard.Header>
        <TileCard.HeaderIcon>
          <Icon />
        </TileCard.HeaderIcon>
        <TileCard.HeaderHelperText>{count}</TileCard.HeaderHelperText>
      </TileCard.Header>
      <TileCard.Title numberOfLines={2}>{label}</TileCard.Title>
    </TileCard>
  );
}
