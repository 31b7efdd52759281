import { useAtom } from 'jotai';
import Archive from 'lucide-react-native/icons/archive';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import LayoutGrid from 'lucide-react-native/icons/layout-grid';
import List from 'lucide-react-native/icons/list';
import { useWindowDimensions } from 'react-native';

import { ListSearchBar } from '@/features/filtering/list-search-bar';
import { useI18nContext } from '@/i18n/i18n-context';
import { useRouter } from '@/services/navigation/use-router';
import { Button, color, Text, Title, XStack, YStack } from '@/ui';
import { OptionMenu } from '@/ui/option-menu';
import { ToggleGroup } from '@/ui/toggle-group';

import { repositoryViewAtom, useRepositoryPlace } from './repository-place';
import { RepositoryTabSelector, useRepositoryTabOptions } from './repository-tabs';
import { trimFolderName } from './trim-names';

export const SUB_HEADER_HEIGHT = 52;
export const SEARCH_ROW_HEIGHT = 44;

/** Where the person is, and the ways to elsewhere. `folderName` is what the server calls the open folder. */
export function RepositoryHeader({ folderName }: { folderName: string | undefined }) {
  const { LL } = useI18nContext();
  const { push } = useRouter();
  const { folders, search, setSearch } = useRepositoryPlace();
  return (
    <YStack>
      <XStack h={SUB_HEADER_HEIGHT} ai="center" gap="$tw1" pl="$tw4" pr="$tw2">
        {folders.length > 0 ? <FolderPath folderName={folderName} /> : <TabTitle />}
        <ViewToggle />
        <RepositoryTabSelector />
      </XStack>
      <YStack h={SEARCH_ROW_HEIGHT}>
        <ListSearchBar
          param={[search, setSearch]}
          placeholder={LL.repository.search()}
          filterID="repo-filter-btn"
          openFilter={() => push('/repository/filter-option')}
        />
      </YStack>
    </YStack>
  );
}

function TabTitle() {
  const { tab } = useRepositoryPlace();
  const { label, Icon } = useRepositoryTabOptions()[tab];
  return (
    <XStack f={1} ai="center" gap="$tw2">
      <Icon size={20} color={color.neutralGray800} />
      <Title f={1} numberOfLines={1}>
        {label}
      </Title>
    </XStack>
  );
}

function ViewToggle() {
  const { listView, gridView } = useI18nContext().LL.repository;
  const [view, setView] = useAtom(repositoryViewAtom);
  return (
    <ToggleGroup
      values={[view]}
      options={[
        {
          value: 'list',
          testID: 'repo-list-view-btn',
          icon: <List size={16} />,
          'aria-label': listView(),
          onPress: () => setView('list'),
        },
        {
          value: 'tile',
          testID: 'repo-grid-view-btn',
          icon: <LayoutGrid size={16} />,
          'aria-label': gridView(),
          onPress: () => setView('tile'),
        },
      ]}
    />
  );
}

/** The smallest phones have room for one name only. */
const TWO_NAMES = 360;

/** Each folder on the way leads back to itself. Of a long way, only the end is in view. */
function FolderPath({ folderName }: { folderName: string | undefined }) {
  const { LL } = useI18nContext();
  const { tab, folders, goBack } = useRepositoryPlace();
  const { label } = useRepositoryTabOptions()[tab];
  const { width } = useWindowDimensions();
  const above = folders.slice(0, -1);
  const isAboveNamed = above.length === 1 && width >= TWO_NAMES;
  const openName = folders.at(-1)?.name || folderName || '…';
  return (
    <XStack f={1} ai="center" miw={0}>
      <Button variant="ghost" ml={-12} p="$tw3" aria-label={label} onPress={() => goBack(0)}>
        <Archive size={20} color={color.primary} />
      </Button>
      {isAboveNamed && (
        <>
          <Arrow />
          {/* Where both have no room, the open folder keeps its name. */}
          <Button variant="link" fs={20} miw={24} px="$tw1" onPress={() => goBack(1)}>
            <Button.Text numberOfLines={1}>{trimFolderName(above[0]!.name)}</Button.Text>
          </Button>
        </>
      )}
      {above.length > 0 && !isAboveNamed && (
        <>
          <Arrow />
          <OptionMenu
            title={LL.repository.goToFolder()}
            trigger={
              <Button variant="link" px="$tw2" aria-label={LL.repository.goToFolder()}>
                …
              </Button>
            }
            // The nearest one first.
            options={above.map(({ name }, level) => ({ value: String(level + 1), label: name || '…' })).reverse()}
            onSelect={(levels) => goBack(Number(levels))}
          />
        </>
      )}
      <Arrow />
      <Text bold fs={1} px="$tw1" numberOfLines={1} aria-current="page">
        {trimFolderName(openName)}
      </Text>
    </XStack>
  );
}

const Arrow = () => <ChevronRight size={16} color={color.neutralGray600} style={{ flexShrink: 0 }} />;
