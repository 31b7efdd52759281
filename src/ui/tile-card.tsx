/*
 * Draws a pressable coloured tile with a header and a title, and builds from it the tile that
 * shows a label and a count. The parts hang on `TileCard` as static properties, and the caller
 * puts them together. Icon, helper text and title are drawn in `shade0`, so a tile's background
 * has to contrast with that colour.
 */
import MapPin from 'lucide-react-native/icons/map-pin';
import { cloneElement, type ComponentProps, type ReactElement } from 'react';
import { getTokenValue, styled, withStaticProperties, XStack } from 'tamagui';

import { H3 } from './headings';
import { Pressable } from './pressable';
import { Text } from './text';
import { color as palette } from './tokens';

/**
 * Plain colour values, not tokens, so they don't change with the theme.
 */
export const CardBgColor = {
  BLUE: '#98CBF5',
  YELLOW: '#FFD760',
  GREEN: '#6BCBB7',
  RED: '#FF8C8C',
  PURPLE: '#A39DEE',
  ORANGE: '#FFAE74',
  LIGHT_GREEN: '#B5E2B3',
  PINK: '#F7C8D6',
} as const;

/**
 * Blue is only the default: a `bg` from the caller replaces it. Scaling under a press or a pointer
 * is a transform, so the neighbouring tiles don't move.
 */
const Frame = styled(Pressable, {
  name: 'TileCard',
  flexDirection: 'column',
  alignItems: 'stretch',
  justifyContent: 'flex-start',
  backgroundColor: CardBgColor.BLUE,
  borderWidth: '$tw1',
  borderColor: '$shade0',
  borderRadius: '$tw6',
  padding: '$tw3',
  gap: '$tw2',
  shadowColor: '#000',
  shadowOffset: { width: 0, height: 2 },
  shadowOpacity: 0.12,
  shadowRadius: 24,
  elevationAndroid: 5,
  pressStyle: { scale: 0.95 },
  hoverStyle: { scale: 1.05 },
});

const Header = styled(XStack, { alignItems: 'center', justifyContent: 'space-between' });

/**
 * Takes a single element and overrides its own colour and size. Both are handed over as resolved
 * values, since an icon from outside the kit doesn't look up a `$name`.
 */
export function CardHeaderIcon({ children }: { children: ReactElement<{ color?: string; size?: number }> }) {
  return cloneElement(children, { color: palette.shade0, size: getTokenValue('$tw4', 'size') });
}

const HeaderHelperText = styled(Text, {
  color: '$shade0',
  fontWeight: '$semiBold',
  fontSize: '$h3',
  lineHeight: 24,
});

const Title = styled(H3, {
  color: '$shade0',
  fontWeight: '$semiBold',
  fontSize: '$body',
  lineHeight: '$body',
  textAlign: 'left',
});

/** A coloured tile that opens something. */
export const TileCard = withStaticProperties(Frame, { Header, HeaderIcon: CardHeaderIcon, HeaderHelperText, Title });

interface LocationCardListItemProps {
  label: string;
  count: number | string;
  color: ComponentProps<typeof Frame>['bg'];
  onPress: () => void;
}

/** The tile of a site. */
export function LocationCardListItem({ label, count, color, onPress }: LocationCardListItemProps) {
  // The whole tile is the press target, and a label longer than two lines is cut short.
  return (
    // A name of two lines needs a little more.
    <TileCard bg={color} mih="$tw24" f={1} m="$tw2" jc="space-between" onPress={onPress}>
      <TileCard.Header>
        <TileCard.HeaderIcon>
          <MapPin />
        </TileCard.HeaderIcon>
        <TileCard.HeaderHelperText>{count}</TileCard.HeaderHelperText>
      </TileCard.Header>
      <TileCard.Title numberOfLines={2}>{label}</TileCard.Title>
    </TileCard>
  );
}
