/*
 * Draws the bar above the library: a search button, a filter button, one for the size of the tiles
 * and, at the end, either a menu that starts ticking or a button that ends it. Search and filter
 * lead to other screens and go through the connectivity check, with the present params in the
 * address. The selection itself belongs to the caller, which hands in `start` and `stop`; the
 * bar's own state is whether the sheet for tile sizes is open.
 */
import { useAtomValue, useSetAtom } from 'jotai';
import EllipsisVertical from 'lucide-react-native/icons/ellipsis-vertical';
import LayoutGrid from 'lucide-react-native/icons/layout-grid';
import ListChecks from 'lucide-react-native/icons/list-checks';
import Settings2 from 'lucide-react-native/icons/settings-2';
import { type ReactElement, useState } from 'react';

import { useGalleryParams } from '@/features/gallery/data/gallery-params';
import { type Grouping } from '@/features/gallery/data/gallery-repository';
import { libraryGroupByAtom, librarySearchQueryAtom } from '@/features/gallery/data/gallery-state';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useRouter } from '@/services/navigation/use-router';
import { Button, ListItem, Search, Text, XStack } from '@/ui';
import { OptionMenu } from '@/ui/option-menu';
import { Pressable } from '@/ui/pressable';

import { type GallerySelection } from './selection';
import { TileSizeSheet } from './tile-size-sheet';

/** The ways to search, to filter, to change the size of the tiles and to tick some of them. */
export function GalleryMenu({ selection: { selection, start, stop } }: { selection: GallerySelection }) {
  const { LL } = useI18nContext();
  const { push } = useRouter();
  const { runWithConnectivityCheck } = useConnectivity();
  const { params } = useGalleryParams();
  const groupBy = useAtomValue(libraryGroupByAtom);
  const [isTileSizeOpen, setIsTileSizeOpen] = useState(false);

  // `selection` is an object from the moment of `start`, even with nothing ticked, so the cancel
  // button replaces the menu at once. Years and sites have no button for the tile size, because
  // their albums stand two in a row whatever the setting.
  return (
    <XStack ai="center" py="$tw2" pr="$tw2">
      <SearchButton />
      <IconButton
        label={LL.common.filterSort()}
        icon={<Settings2 size={20} />}
        onPress={runWithConnectivityCheck(() => push({ pathname: '/gallery/filter-option', query: { ...params } }))}
      />
      {(groupBy === 'all' || groupBy === 'days') && (
        <IconButton
          label={LL.gallery.tileHeader()}
          icon={<LayoutGrid size={20} />}
          onPress={() => setIsTileSizeOpen(true)}
        />
      )}
      {selection ? (
        <Button variant="link" px="$tw2" onPress={stop}>
          {LL.gallery.cancel()}
        </Button>
      ) : (
        <MoreMenu groupBy={groupBy} onSelect={start} />
      )}
      <TileSizeSheet isOpen={isTileSizeOpen} onClose={() => setIsTileSizeOpen(false)} />
    </XStack>
  );
}

interface IconButtonProps {
  label: string;
  icon: ReactElement<{ size?: number; color?: string }>;
  onPress?: () => void;
}

/**
 * The negative margin draws neighbouring icons closer together, while the padding keeps the area
 * for the finger large. As there is no text, `label` is all that names the button.
 */
const IconButton = ({ label, icon, onPress }: IconButtonProps) => (
  <Button variant="ghost" ml={-8} p="$tw3" aria-label={label} onPress={onPress}>
    <Button.Icon>{icon}</Button.Icon>
  </Button>
);

/** Looks like the field of the screen that it opens, which begins empty. */
function SearchButton() {
  const { gallery } = useI18nContext().LL;
  const { push } = useRouter();
  const { runWithConnectivityCheck } = useConnectivity();
  const { params } = useGalleryParams();
  const setSearch = useSetAtom(librarySearchQueryAtom);
  // The query lives in an atom, which outlasts the search screen. It is emptied before the push so
  // that the text of an earlier search is not there when the screen opens.
  const open = () => {
    setSearch('');
    push({ pathname: '/home/gallery-search', query: { ...params } });
  };
  return (
    <Pressable f={1} jc="flex-start" onPress={runWithConnectivityCheck(open)}>
      <Search f={1} mx="$tw4" px="$tw4" h={44}>
        <Search.Icon />
        <Text color="$neutralGray500">{gallery.search()}</Text>
      </Search>
    </Pressable>
  );
}

/**
 * Has one option, so `onSelect` need not ask which one was chosen.
 */
function MoreMenu({ groupBy, onSelect }: { groupBy: Grouping; onSelect: () => void }) {
  const { gallery } = useI18nContext().LL;
  // Names what a tick takes in these groupings: a tile of 'months' stands for a day, one of
  // 'sites' for a site. The others have no entry and fall back to the general label below.
  const labels: { readonly [Name in Grouping]?: string } = {
    months: gallery.selectDates(),
    sites: gallery.selectSites(),
  };
  const icon = (
    <ListItem.Icon>
      <ListChecks />
    </ListItem.Icon>
  );
  return (
    <OptionMenu
      title={gallery.more()}
      trigger={
        <Button variant="ghost" ml={-8} p="$tw3" aria-label={gallery.more()}>
          <Button.Icon>
            <EllipsisVertical size={20} />
          </Button.Icon>
        </Button>
      }
      options={[{ value: 'select', label: labels[groupBy] ?? gallery.selectAttachments(), icon }]}
      onSelect={onSelect}
    />
  );
}
