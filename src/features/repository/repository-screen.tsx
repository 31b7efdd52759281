import { useAtomValue } from 'jotai';
import { useEffect, useEffectEvent, useMemo, useState } from 'react';

import { Kind } from '@/domain/file-repository';
import { loadMore, NextPage } from '@/features/filtering/next-page';
import { ScrollingList } from '@/features/filtering/scrolling-list';
import { useI18nContext } from '@/i18n/i18n-context';
import { useIsInFront } from '@/platform/use-is-in-front';
import { RefusalError } from '@/services/api/refusal-error';
import { navBottomHeightAtom } from '@/services/navigation/nav-bottom-height';
import { onceHomeLeaves } from '@/services/navigation/open-screen';
import { ROUTE } from '@/services/navigation/routes';
import { createParamAtom } from '@/services/navigation/screen-params';
import { useRouter } from '@/services/navigation/use-router';
import { useListState } from '@/services/query/list-state';
import { failureReason } from '@/services/query/mutation-failure';
import { Screen, ScreenHeader, Separator, useEvent, YStack } from '@/ui';
import { useBackToClose } from '@/ui/use-back-press';

import { ItemActions } from './item-actions';
import { DownloadDialog } from './item-download';
import { LostUploadsDialog } from './lost-uploads-dialog';
import { NameDialog } from './name-dialog';
import { useCreateFolder } from './new-folder';
import { OpeningDialog, useOpenFile } from './open-file';
import { type AskedOperation, OperationDialog } from './operation-dialog';
import { RepositoryHeader } from './repository-header';
import { leavePlace, readLink, repositoryViewAtom, useRepositoryPlace } from './repository-place';
import { isHeading, isNarrowed, type RepositoryRow, useOpenItem, useRepositoryQuery } from './repository-queries';
import { type RepositoryEntity } from './repository-repository';
import { RepositoryHeading, RepositoryItemGridCard, RepositoryItemListCard } from './repository-row';
import { RepositoryFooter } from './repository-tabs';
import { useRepositorySelection } from './selection';
import { SelectionBar } from './selection-bar';
import { TrashNotice } from './trash-notice';
import { UploadGridCard, UploadListCard } from './upload-card';
import { UploadMenu } from './upload-menu';
import { forgetEarlierUploads, forgetFailedUploads, useUploadsIn } from './uploads';

const noRows: RepositoryRow[] = [];

/** A file on its way stands where it will be: behind the folders. */
type ShownRow = RepositoryRow | { uploadID: string };

const isUpload = (row: ShownRow): row is { uploadID: string } => 'uploadID' in row;

function addUploads(rows: RepositoryRow[], uploads: string[]): ShownRow[] {
  const firstFile = rows.findIndex((row) => !isHeading(row) && row.kind === Kind.FILE);
  const place = firstFile < 0 ? rows.length : firstFile;
  return [...rows.slice(0, place), ...uploads.map((uploadID) => ({ uploadID })), ...rows.slice(place)];
}

/** For links: the same, without the home area around it. */
export function LinkedRepositoryScreen() {
  const { LL } = useI18nContext();
  const { back } = useRouter();
  // Where a link has led stays behind with it: the home area shows the same place.
  useEffect(() => leavePlace, []);
  return (
    <Screen>
      <ScreenHeader>
        <ScreenHeader.BackButton onPress={back} />
        <ScreenHeader.Title>{LL.common.fileRepo()}</ScreenHeader.Title>
      </ScreenHeader>
      <Repository />
    </Screen>
  );
}

/** The organisation's files: one's own, what others share, and what was thrown away. */
export function RepositoryScreen() {
  // Who comes from elsewhere begins at the top: the folder that was open may be shared with others.
  useEffect(() => onceHomeLeaves(ROUTE.fileRepo, leavePlace), []);
  return (
    <Screen mb={useAtomValue(navBottomHeightAtom)}>
      <Repository />
    </Screen>
  );
}

function Repository() {
  const { tab, folders, query, openFolder, goBack } = useRepositoryPlace();
  const { list, restart } = useRepositoryQuery(query);
  const state = useListState(list);
  // A refusal, as that of a folder that is gone, stays: to try later would change nothing.
  const refusal = list.error instanceof RefusalError ? failureReason(list.error) : undefined;
  const subject = JSON.stringify(query);
  const rows = list.data?.rows ?? noRows;
  const isGrid = useAtomValue(repositoryViewAtom) === 'tile';
  const selection = useRepositorySelection(subject, rows);
  const { isSelecting, isFull, isTicked } = selection;
  const [selected, setSelected] = useState<RepositoryEntity>();
  const [asked, setAsked] = useState<AskedOperation>();
  // Whoever adds something sees it: the list begins anew, or it would keep its rows in place and the new one out of view.
  const [additions, setAdditions] = useState(0);
  const { mutate: markOpened } = useOpenItem();
  const openFile = useOpenFile();
  useLink();
  useBackToClose(useIsInFront() && folders.length > 0, () => goBack(folders.length - 1));

  const folderID = folders.at(-1)?.id ?? '';
  // The top belongs to one's own files.
  const isUploadShown = list.data !== undefined && (folders.length > 0 || tab === 'myFiles');
  const uploads = useUploadsIn(folderID);
  const shownRows = useMemo(() => {
    if (isUploadShown) return addUploads(rows, uploads);
    return isGrid ? rows.filter((row) => !isHeading(row)) : rows;
  }, [isGrid, isUploadShown, rows, uploads]);
  const pullDown = () => {
    if (isUploadShown) forgetFailedUploads(({ parentID }) => parentID === folderID);
    return restart();
  };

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
  const UploadCard = isGrid ? UploadGridCard : UploadListCard;
  const renderItem = ({ item }: { item: ShownRow }) => {
    if (isUpload(item)) return <UploadCard id={item.uploadID} />;
    if (isHeading(item)) return <RepositoryHeading date={item.date} />;
    return (
      <Card
        entity={item}
        isTicked={isSelecting ? isTicked(item.entityID) : undefined}
        isDisabled={isFull && !isTicked(item.entityID)}
        onPress={press}
        onLongPress={toggle}
        onMore={setSelected}
      />
    );
  };

  return (
    <>
      <ScrollingList
        // A list can't change its number of columns.
        key={isGrid ? 'grid' : 'list'}
        numColumns={isGrid ? 2 : 1}
        items={shownRows}
        query={{ isRefetching: list.isRefetching, refetch: pullDown }}
        state={refusal ? 'ready' : state}
        emptyTexts={refusal ? { title: refusal, description: '' } : undefined}
        subject={`${subject} ${additions}`}
        isSearched={isNarrowed(query)}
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
        title={tab === 'trash' ? <TrashNotice /> : undefined}
        keyExtractor={(row) =>
          isUpload(row) ? `upload ${row.uploadID}` : isHeading(row) ? `day ${row.date}` : row.entityID
        }
        getItemType={(row) => (isUpload(row) ? 'upload' : isHeading(row) ? 'day' : 'entry')}
        extraData={selection}
        renderItem={renderItem}
        onEndReachedThreshold={0.8}
        onEndReached={() => void loadMore(list)}
        ListFooterComponent={<NextPage query={list} />}
      />
      {!isSelecting && <RepositoryFooter />}
      <AskedAction onAdded={() => setAdditions((count) => count + 1)} />
      <DownloadDialog />
      <OpeningDialog />
      <LostUploadsDialog />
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
    </>
  );
}

/** A link leads to its folder or tab, whatever was open. */
function useLink() {
  const link = readLink(useRouter().query);
  const { openLink } = useRepositoryPlace();
  const address = JSON.stringify(link);
  const open = useEffectEvent(() => {
    if (Object.keys(link).length > 0) openLink(link);
  });
  useEffect(() => open(), [address]);
}

const { useParam, useUpdateParams } = createParamAtom();

/** Asked for by the address, so that it can be reached from anywhere. */
function AskedAction({ onAdded }: { onAdded: () => void }) {
  const { LL } = useI18nContext();
  const { folders, openTab } = useRepositoryPlace();
  const [action] = useParam('action', { initial: '', parse: String });
  const updateParams = useUpdateParams();
  // The tab as well: whoever walks on from there must not be led back when the screen is drawn anew.
  const close = () => updateParams({ action: undefined, tab: undefined });
  const { mutate, isPending } = useCreateFolder(folders.at(-1)?.id ?? '');
  useEffect(() => void forgetEarlierUploads(), []);
  if (action === 'file-upload') return <UploadMenu onAdded={onAdded} onClose={close} />;
  if (action !== 'new-folder') return null;
  const { title, placeholder } = LL.repository.newFolderModal;
  return (
    <NameDialog
      title={title()}
      placeholder={placeholder()}
      confirmLabel={LL.common.create()}
      isPending={isPending}
      onClose={close}
      onConfirm={(name) => {
        // The top belongs to one's own files.
        if (folders.length === 0) openTab('myFiles');
        mutate(name, {
          onSuccess: () => {
            close();
            onAdded();
          },
        });
      }}
    />
  );
}
