/*
 * Lets a person choose how many tiles stand in a row, from 3 to 6, with a slider in a sheet.
 * Moving the slider changes only a local draft, which is also the number on its thumb. Closing the
 * sheet writes the draft to the shared atom and then calls onClose, so the parent has to keep
 * isOpen true until then.
 */
import { useAtom } from 'jotai';
import Grid2x2 from 'lucide-react-native/icons/grid-2x2';
import Grid3x3 from 'lucide-react-native/icons/grid-3x3';
import { useState } from 'react';

import { tilesPerRowAtom } from '@/features/gallery/data/gallery-state';
import { useI18nContext } from '@/i18n/i18n-context';
import { color, Sheet, Slider, Text, XStack, YStack } from '@/ui';

/** The tiles change when the sheet is closed, in whatever way. */
export function TileSizeSheet({ isOpen, onClose }: { isOpen: boolean; onClose: () => void }) {
  const { gallery } = useI18nContext().LL;
  const [tilesPerRow, setTilesPerRow] = useAtom(tilesPerRowAtom);
  // The atom's value is read as the start only: a later change of the atom from elsewhere doesn't
  // move the slider while this component stays mounted.
  const [chosen, setChosen] = useState(tilesPerRow);
  const close = () => {
    setTilesPerRow(chosen);
    onClose();
  };
  // onOpenChange may report true as well, and only false leads to close().
  return (
    <Sheet
      modal
      open={isOpen}
      onOpenChange={(isStillOpen: boolean) => isStillOpen || close()}
      snapPointsMode="fit"
      dismissOnSnapToBottom
      unmountChildrenWhenHidden
    >
      <Sheet.Overlay />
      <Sheet.Frame pb="$tw6">
        <Sheet.Header py="$tw3">
          <Sheet.Title>{gallery.tileHeader()}</Sheet.Title>
          <Sheet.CloseButton />
        </Sheet.Header>
        <XStack ai="center" gap="$tw5" px="$tw5" py="$tw4">
          <Grid2x2 color={color.neutralGray600} />
          <Slider f={1} value={[chosen]} min={3} max={6} step={1} onValueChange={([count = 3]) => setChosen(count)}>
            <Slider.Track>
              <Slider.TrackActive />
            </Slider.Track>
            <Slider.Thumb index={0} size={36} aria-label={gallery.tileHeader()}>
              <YStack f={1} ai="center" jc="center" pointerEvents="none">
                <Text bold caption>
                  {chosen}
                </Text>
              </YStack>
            </Slider.Thumb>
          </Slider>
          <Grid3x3 color={color.neutralGray600} />
        </XStack>
      </Sheet.Frame>
    </Sheet>
  );
}
