/*
 * Draws a pill with one button for each grouping by time, lying over the bottom of the library. It
 * shares `libraryGroupByAtom` with the footer, which is where 'sites' is chosen.
 */
import { useAtom } from 'jotai';

import { libraryGroupByAtom } from '@/features/gallery/data/gallery-state';
import { useI18nContext } from '@/i18n/i18n-context';
import { Text, XStack } from '@/ui';
import { chosenState, Pressable } from '@/ui/pressable';

/**
 * Each name is both the value put into the atom and the key of its label in the translations, so a
 * new one needs an entry there, too.
 */
const groupings = ['all', 'days', 'months', 'years'] as const;

/** Floats over the library. */
export function GroupingSwitch() {
  const { gallery } = useI18nContext().LL;
  const [groupBy, setGroupBy] = useAtom(libraryGroupByAtom);
  // Ten percent on the left and a width of eighty leave ten on the right, which centres it. Being
  // absolute, it takes no room itself: Library leaves SWITCH_ROOM free below its tiles.
  return (
    <XStack
      pos="absolute"
      b={10}
      l="10%"
      w="80%"
      p="$tw1"
      br={100}
      bg="rgba(255, 255, 255, 0.9)"
      shadowColor="$shade100"
      shadowOffset={{ width: 0, height: 2 }}
      shadowRadius={12}
      shadowOpacity={0.12}
      elevationAndroid={4}
    >
      {groupings.map((grouping) => {
        const isChosen = grouping === groupBy;
        return (
          <Pressable
            key={grouping}
            f={1}
            h={36}
            br={100}
            bg={isChosen ? '$primary' : 'transparent'}
            onPress={() => setGroupBy(grouping)}
            {...chosenState(isChosen)}
          >
            <Text bold caption numberOfLines={1} color={isChosen ? '$shade0' : '$primary'}>
              {gallery[grouping]()}
            </Text>
          </Pressable>
        );
      })}
    </XStack>
  );
}
