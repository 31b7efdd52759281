import ChevronRight from 'lucide-react-native/icons/chevron-right';

import { ChipRow } from '@/features/filtering/chip-row';
import { ListSearchBar } from '@/features/filtering/list-search-bar';
import { useI18nContext } from '@/i18n/i18n-context';
import { Alert, Button, color, ScrollView, XStack, YStack } from '@/ui';

import { type RepositoryTab, repositoryTabs, useRepositoryPlace } from './repository-place';
import { trimFolderName } from './trim-names';

/** Where the person is, and the ways to elsewhere. `folderName` is what the server calls the open folder. */
export function RepositoryHeader({ folderName }: { folderName: string | undefined }) {
  const { LL } = useI18nContext();
  const { tab, folders, search, setSearch, openTab } = useRepositoryPlace();
  const texts = LL.repository.tab;
  const labelOf = (one: RepositoryTab) => (one === 'sharedWithMe' ? texts.shared() : texts[one]());
  return (
    <YStack gap="$tw1" pt="$tw2">
      {folders.length > 0 ? (
        <FolderPath root={labelOf(tab)} folderName={folderName} />
      ) : (
        <>
          <ListSearchBar param={[search, setSearch]} placeholder={LL.repository.search()} />
          <XStack px="$tw3">
            <ChipRow
              choices={repositoryTabs.map((value) => ({ value, label: labelOf(value) }))}
              value={tab}
              onPress={openTab}
            />
          </XStack>
        </>
      )}
      {tab === 'trash' && (
        <Alert mx="$tw4" my="$tw1" role="status">
          <Alert.Icon />
          <Alert.Text>{LL.repository.trash.info()}</Alert.Text>
        </Alert>
      )}
    </YStack>
  );
}

/** Each folder on the way leads back to itself. */
function FolderPath({ root, folderName }: { root: string; folderName: string | undefined }) {
  const { folders, goBack } = useRepositoryPlace();
  const steps = [
    root,
    ...folders.map(({ name }, index) => name || (index === folders.length - 1 ? folderName : '') || '…'),
  ];
  return (
    <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={{ paddingHorizontal: 8 }}>
      {steps.map((name, level) => {
        const isOpen = level === folders.length;
        return (
          <XStack key={level} ai="center">
            {level > 0 && <ChevronRight size={16} color={color.neutralGray600} />}
            <Button variant="link" px="$tw2" aria-current={isOpen ? 'page' : undefined} onPress={() => goBack(level)}>
              <Button.Text color={isOpen ? '$neutralGray800' : '$primary'}>{trimFolderName(name)}</Button.Text>
            </Button>
          </XStack>
        );
      })}
    </ScrollView>
  );
}
