import { useAtomValue } from 'jotai';
import { useEffect, useEffectEvent, useState } from 'react';
import { Linking } from 'react-native';

import { Kind } from '@/domain/file-repository';
import { ScrollingList } from '@/features/filtering/scrolling-list';
import { useFreshRows } from '@/features/filtering/use-fresh-rows';
import { useI18nContext } from '@/i18n/i18n-context';
import { navBottomHeightAtom } from '@/services/navigation/nav-bottom-height';
import { createParamAtom } from '@/services/navigation/screen-params';
import { useRouter } from '@/services/navigation/use-router';
import { useListState } from '@/services/query/list-state';
import { ListFailedItem, Screen, ScreenHeader, Separator, Spinner, useToastController, YStack } from '@/ui';

import { ItemActions } from './item-actions';
import { NameDialog } from './name-dialog';
import { RepositoryHeader } from './repository-header';
import { useRepositoryPlace } from './repository-place';
import { isHeading, useCreateFolder, useOpenItem, useRepositoryQuery } from './repository-queries';
import { type RepositoryEntity } from './repository-repository';
import { RepositoryHeading, RepositoryItemListCard } from './repository-row';
import { RepositoryFooter } from './repository-tabs';
import { TrashNotice } from './trash-notice';
import { UploadMenu } from './upload-menu';
import { UploadRows } from './upload-rows';
import { forgetEarlierUploads, forgetFailedUploads } from './uploads';

/** The organisation's files: one's own, what others share, and what was thrown away. */
export function RepositoryScreen() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const bottomHeight = useAtomValue(navBottomHeightAtom);
  const { pathname, back } = useRouter();
  const { tab, folders, query, openFolder } = useRepositoryPlace();
  const { list, restart, hasOnePage } = useRepositoryQuery(query);
  const [selected, setSelected] = useState<RepositoryEntity>();
  const { mutate: markOpened } = useOpenItem();
  useFreshRows({ restart, hasOnePage });
  useFolderLink();
  const { hasNextPage, isFetchingNextPage, isFetchNextPageError, fetchNextPage } = list;

  const folderID = folders.at(-1)?.id ?? '';
  // The top belongs to one's own files.
  const isUploadShown = folders.length > 0 || tab === 'myFiles';
  const pullDown = () => {
    if (isUploadShown) forgetFailedUploads(folderID);
    return restart();
  };

  // Links lead to a route of its own, without the home area around it.
  const isInHome = pathname.startsWith('/home/');

  const open = ({ entityID, name, kind, signedURL }: RepositoryEntity) => {
    markOpened(entityID);
    if (kind === Kind.FOLDER) return openFolder({ id: entityID, name });
    Linking.openURL(signedURL ?? '').catch(() =>
      toast.show(name, { message: LL.errors.serverTrouble(), preset: 'error' }),
    );
  };

  return (
    <Screen mb={isInHome ? bottomHeight : 0}>
      {!isInHome && (
        <ScreenHeader py="$tw2">
          <ScreenHeader.BackButton onPress={back} />
          <ScreenHeader.Title>{LL.common.fileRepo()}</ScreenHeader.Title>
        </ScreenHeader>
      )}
      <ScrollingList
        items={list.data?.rows ?? []}
        query={{ isRefetching: list.isRefetching, refetch: pullDown }}
        state={useListState(list)}
        subject={JSON.stringify(query)}
        header={<></>}
        bar={
          <YStack gap="$tw1">
            <RepositoryHeader folderName={list.data?.folderName} />
            <Separator />
          </YStack>
        }
        title={tab === 'trash' ? <TrashNotice /> : isUploadShown ? <UploadRows parentID={folderID} /> : undefined}
        keyExtractor={(row) => (isHeading(row) ? `day ${row.date}` : row.entityID)}
        getItemType={(row) => (isHeading(row) ? 'day' : 'entry')}
        renderItem={({ item }) =>
          isHeading(item) ? (
            <RepositoryHeading date={item.date} />
          ) : (
            // What lies in the trash has to be restored first.
            <RepositoryItemListCard entity={item} onPress={tab === 'trash' ? undefined : open} onMore={setSelected} />
          )
        }
        onEndReachedThreshold={0.8}
        // A page that was refused is asked for again by its own button.
        onEndReached={() => hasNextPage && !isFetchingNextPage && !isFetchNextPageError && void fetchNextPage()}
        ListFooterComponent={
          isFetchingNextPage ? (
            <Spinner color="$primary" py="$tw4" />
          ) : isFetchNextPageError ? (
            <ListFailedItem onRetry={() => void fetchNextPage()} />
          ) : undefined
        }
      />
      <RepositoryFooter />
      <AskedAction />
      {selected && <ItemActions entity={selected} onOpen={open} onClose={() => setSelected(undefined)} />}
    </Screen>
  );
}

/** A link to a folder opens it, whichever one was open. */
function useFolderLink() {
  const { folderID } = useRouter().query;
  const { openLinked } = useRepositoryPlace();
  const openFrom = useEffectEvent(openLinked);
  useEffect(() => {
    if (typeof folderID === 'string' && folderID) openFrom(folderID);
  }, [folderID]);
}

const { useParam } = createParamAtom();

/** Asked for by the address, so that it can be reached from anywhere. */
function AskedAction() {
  const { LL } = useI18nContext();
  const { folders, openTab } = useRepositoryPlace();
  const [action, setAction] = useParam('action', { initial: '', parse: String });
  const { mutate } = useCreateFolder(folders.at(-1)?.id ?? '');
  useEffect(() => void forgetEarlierUploads(), []);
  if (action === 'file-upload') return <UploadMenu onClose={() => setAction('')} />;
  if (action !== 'new-folder') return null;
  const { title, placeholder } = LL.repository.newFolderModal;
  return (
    <NameDialog
      title={title()}
      placeholder={placeholder()}
      confirmLabel={LL.common.create()}
      onClose={() => setAction('')}
      onConfirm={(name) => {
        // The top belongs to one's own files.
        if (folders.length === 0) openTab('myFiles');
        mutate(name);
      }}
    />
  );
}
