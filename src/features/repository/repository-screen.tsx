import { useAtomValue } from 'jotai';
import { useEffect, useEffectEvent, useMemo, useState } from 'react';

import { Kind } from '@/domain/file-repository';
import { loadMore, NextPage } from '@/features/filtering/next-page';
import { ScrollingList } from '@/features/filtering/scrolling-list';
import { useFreshRows } from '@/features/filtering/use-fresh-rows';
import { useI18nContext } from '@/i18n/i18n-context';
import { navBottomHeightAtom } from '@/services/navigation/nav-bottom-height';
import { createParamAtom } from '@/services/navigation/screen-params';
import { useRouter } from '@/services/navigation/use-router';
import { useListState } from '@/services/query/list-state';
import { Screen, ScreenHeader, Separator, useEvent, YStack } from '@/ui';

import { ItemActions } from './item-actions';
import { DownloadDialog } from './item-download';
import { NameDialog } from './name-dialog';
import { OpeningDialog, useOpenFile } from './open-file';
import { type AskedOperation, OperationDialog } from './operation-dialog';
import { RepositoryHeader } from './repository-header';
import { repositoryViewAtom, useRepositoryPlace } from './repository-place';
import { isHeading, type RepositoryRow, useCreateFolder, useOpenItem, useRepositoryQuery } from './repository-queries';
import { type RepositoryEntity } from './repository-repository';
import { RepositoryHeading, RepositoryItemGridCard, RepositoryItemListCard } from './repository-row';
import { RepositoryFooter } from './repository-tabs';
import { useRepositorySelection } from './selection';
import { SelectionBar } from './selection-bar';
import { TrashNotice } from './trash-notice';
import { UploadMenu } from './upload-menu';
import { UploadRows } from './upload-rows';
import { forgetEarlierUploads, forgetFailedUploads } from './uploads';

const noRows: RepositoryRow[] = [];

/** The organisation's files: one's own, what others share, and what was thrown away. */
export function RepositoryScreen() {
  const { LL } = useI18nContext();
  const bottomHeight = useAtomValue(navBottomHeightAtom);
  const { pathname, back } = useRouter();
  const { tab, folders, query, openFolder } = useRepositoryPlace();
  const { list, restart, hasOnePage } = useRepositoryQuery(query);
  const subject = JSON.stringify(query);
  const rows = list.data?.rows ?? noRows;
  const isGrid = useAtomValue(repositoryViewAtom) === 'tile';
  const shownRows = useMemo(() => (isGrid ? rows.filter((row) => !isHeading(row)) : rows), [isGrid, rows]);
  const selection = useRepositorySelection(subject, rows);
  const { isSelecting, isFull, isTicked } = selection;
  const [selected, setSelected] = useState<RepositoryEntity>();
  const [asked, setAsked] = useState<AskedOperation>();
  const { mutate: markOpened } = useOpenItem();
  const openFile = useOpenFile();
  useFreshRows({ restart, hasOnePage });
  useFolderLink();

  const folderID = folders.at(-1)?.id ?? '';
  // The top belongs to one's own files.
  const isUploadShown = folders.length > 0 || tab === 'myFiles';
  const pullDown = () => {
    if (isUploadShown) forgetFailedUploads(folderID);
    return restart();
  };

  // Links lead to a route of its own, without the home area around it.
  const isInHome = pathname.startsWith('/home/');

  const open = (entity: RepositoryEntity) => {
    const { entityID, name, kind } = entity;
    markOpened(entityID);
    if (kind === Kind.FOLDER) openFolder({ id: entityID, name });
    else openFile(entity);
  };

  const press = useEvent((entity: RepositoryEntity) => {
    if (isSelecting) selection.toggle(entity);
    else if (entity.kind === Kind.FILE) setSelected(entity);
    // What lies in the trash has to be restored first.
    else if (tab !== 'trash') open(entity);
  });
  const toggle = useEvent(selection.toggle);
  const Card = isGrid ? RepositoryItemGridCard : RepositoryItemListCard;

  return (
    <Screen mb={isInHome ? bottomHeight : 0}>
      {!isInHome && (
        <ScreenHeader py="$tw2">
          <ScreenHeader.BackButton onPress={back} />
          <ScreenHeader.Title>{LL.common.fileRepo()}</ScreenHeader.Title>
        </ScreenHeader>
      )}
      <ScrollingList
        // A list can't change its number of columns.
        key={isGrid ? 'grid' : 'list'}
        numColumns={isGrid ? 2 : 1}
        items={shownRows}
        query={{ isRefetching: list.isRefetching, refetch: pullDown }}
        state={useListState(list)}
        subject={subject}
        header={<></>}
        bar={
          <YStack gap="$tw1">
            {isSelecting ? (
              <SelectionBar
                selection={selection}
                onAsk={(operation) => setAsked({ operation, entities: selection.entities, isBulk: true })}
              />
            ) : (
              <RepositoryHeader folderName={list.data?.folderName} />
            )}
            <Separator />
          </YStack>
        }
        title={tab === 'trash' ? <TrashNotice /> : isUploadShown ? <UploadRows parentID={folderID} /> : undefined}
        keyExtractor={(row) => (isHeading(row) ? `day ${row.date}` : row.entityID)}
        getItemType={(row) => (isHeading(row) ? 'day' : 'entry')}
        extraData={selection}
        renderItem={({ item }) =>
          isHeading(item) ? (
            <RepositoryHeading date={item.date} />
          ) : (
            <Card
              entity={item}
              isTicked={isSelecting ? isTicked(item.entityID) : undefined}
              isDisabled={isFull && !isTicked(item.entityID)}
              onPress={press}
              onLongPress={toggle}
              onMore={setSelected}
            />
          )
        }
        onEndReachedThreshold={0.8}
        onEndReached={() => void loadMore(list)}
        ListFooterComponent={<NextPage query={list} />}
      />
      {!isSelecting && <RepositoryFooter />}
      <AskedAction />
      <DownloadDialog />
      <OpeningDialog />
      {selected && (
        <ItemActions
          entity={selected}
          onOpen={open}
          onAsk={(operation) => setAsked({ operation, entities: [selected], isBulk: false })}
          onClose={() => setSelected(undefined)}
        />
      )}
      {asked && (
        <OperationDialog
          {...asked}
          onDone={() => {
            setAsked(undefined);
            if (asked.isBulk) selection.stop();
          }}
          onClose={() => setAsked(undefined)}
        />
      )}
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
  const { mutate, isPending } = useCreateFolder(folders.at(-1)?.id ?? '');
  useEffect(() => void forgetEarlierUploads(), []);
  if (action === 'file-upload') return <UploadMenu onClose={() => setAction('')} />;
  if (action !== 'new-folder') return null;
  const { title, placeholder } = LL.repository.newFolderModal;
  return (
    <NameDialog
      title={title()}
      placeholder={placeholder()}
      confirmLabel={LL.common.create()}
      isPending={isPending}
      onClose={() => setAction('')}
      onConfirm={(name) => {
        // The top belongs to one's own files.
        if (folders.length === 0) openTab('myFiles');
        mutate(name, { onSuccess: () => setAction('') });
      }}
    />
  );
}
