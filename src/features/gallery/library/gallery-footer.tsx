/*
 * Draws two tabs that write the grouping into `libraryGroupByAtom`. GalleryScreen reads the same
 * atom, so a press changes the request, and with it what the library shows, without any callback
 * between the two.
 */
import { useAtom } from 'jotai';
import Images from 'lucide-react-native/icons/images';
import LibraryBig from 'lucide-react-native/icons/library-big';

import { libraryGroupByAtom } from '@/features/gallery/data/gallery-state';
import { useI18nContext } from '@/i18n/i18n-context';
import { color, Text, XStack } from '@/ui';
import { chosenState, Pressable } from '@/ui/pressable';

/** Switches between the library, which goes by time, and the albums of the sites. */
export function GalleryFooter() {
  const { gallery } = useI18nContext().LL;
  const [groupBy, setGroupBy] = useAtom(libraryGroupByAtom);
  // Whatever is not 'sites' belongs to the library: with 'months' in force the first tab is the
  // lit one, and pressing it goes back to 'all'.
  const isAlbum = groupBy === 'sites';
  // `as const` keeps each `grouping` a literal type, 'all' or 'sites', rather than any string, so
  // that `setGroupBy` can take it.
  const views = [
    { label: gallery.library(), Icon: Images, isChosen: !isAlbum, grouping: 'all' },
    { label: gallery.album(), Icon: LibraryBig, isChosen: isAlbum, grouping: 'sites' },
  ] as const;
  return (
    <XStack borderTopWidth={1} boc="$neutralGray200" bg="$shade0">
      {views.map(({ label, Icon, isChosen, grouping }) => (
        <Pressable
          key={grouping}
          f={1}
          h={44}
          gap="$tw2"
          focusVisibleStyle={{ outlineOffset: -2 }}
          onPress={() => setGroupBy(grouping)}
          {...chosenState(isChosen)}
        >
          <Icon size={18} color={isChosen ? color.primary : color.neutralGray500} />
          <Text bold color={isChosen ? '$primary' : '$neutralGray500'}>
            {label}
          </Text>
        </Pressable>
      ))}
    </XStack>
  );
}
