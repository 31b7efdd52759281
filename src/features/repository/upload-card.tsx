/*
 * Draws an upload as a card in the list or in the grid, in the shape that stored files have there.
 * Each card gets only an id and looks up the upload itself, then shows either a spinner with the
 * progress or, after a failure, a red cross with buttons to retry and to clear. Both buttons act
 * on the shared uploads by id; the cards keep no state.
 */
import CircleX from 'lucide-react-native/icons/circle-x';
import RotateCcw from 'lucide-react-native/icons/rotate-ccw';
import X from 'lucide-react-native/icons/x';

import { useI18nContext } from '@/i18n/i18n-context';
import { Button, color, Spinner, Text, XStack, YStack } from '@/ui';

import { FileIcon } from './file-icon';
import { GridCardButton, GridCardContent, ListCardContent } from './repository-row';
import { forgetFailedUploads, type RepositoryUpload, useRepositoryUpload, useUpload } from './uploads';

interface Props {
  id: string;
}

type CardProps = Pick<RepositoryUpload, 'hasFailed' | 'progress'>;

/**
 * The percentage is left out while progress is undefined, but 0 is shown as " 0%", which a plain
 * truth test would get wrong. After a failure the last percentage is dropped, as it no longer says
 * anything.
 */
function Progress({ hasFailed, progress }: CardProps) {
  const { repository, inventory } = useI18nContext().LL;
  return (
    <Text caption gray={!hasFailed} red={hasFailed} role="status">
      {hasFailed ? repository.error.uploadFailed() : inventory.review.uploadProgress()}
      {!hasFailed && progress !== undefined && ` ${progress}%`}
    </Text>
  );
}

/**
 * The file's name is part of the label, because several failed uploads can stand below one another
 * and their buttons look the same.
 */
function RetryButton({ id, name }: Props & { name: string }) {
  const { common } = useI18nContext().LL;
  const { retry } = useRepositoryUpload();
  return (
    <Button variant="ghost" p="$tw2.5" aria-label={`${common.retry()}: ${name}`} onPress={() => retry(id)}>
      <RotateCcw size={20} color={color.primary} />
    </Button>
  );
}

/** Takes a failed one out of the list. A browser's can't be pulled down for that. */
function ClearButton({ id, name }: Props & { name: string }) {
  const { common } = useI18nContext().LL;
  // Compares ids and not names: two uploads may well carry the same file name, and only this one
  // should go.
  const clear = () => forgetFailedUploads((each) => each.id === id);
  return (
    <Button variant="ghost" p="$tw2.5" aria-label={`${common.clear()}: ${name}`} onPress={clear}>
      <X size={20} color={color.neutralGray600} />
    </Button>
  );
}

/** A file on its way into the folder that is open. */
export function UploadListCard({ id }: Props) {
  const upload = useUpload(id);
  // The upload can be gone while its card is still being rendered, for instance right after
  // clearing; then there is nothing to draw.
  if (!upload) return null;
  const { file, hasFailed } = upload;
  return (
    <XStack ai="center" pr="$tw4">
      <YStack f={1}>
        <ListCardContent icon={<State {...upload} />} name={file.name}>
          <Progress {...upload} />
        </ListCardContent>
      </YStack>
      {hasFailed && (
        <>
          <RetryButton id={id} name={file.name} />
          <ClearButton id={id} name={file.name} />
        </>
      )}
    </XStack>
  );
}

/**
 * The fixed width of 24 is that of the cross, so the name beside it doesn't jump when an upload
 * fails.
 */
const State = ({ hasFailed }: CardProps) =>
  hasFailed ? <CircleX size={24} color={color.indicatorRed} /> : <Spinner w={24} color="$primary" />;

/**
 * Unlike in the list, the two buttons lie apart: clearing sits in the upper right corner, laid
 * over the card so that it takes no room, and retrying goes where a grid card has its button.
 */
export function UploadGridCard({ id }: Props) {
  const upload = useUpload(id);
  if (!upload) return null;
  const { file, hasFailed } = upload;
  return (
    <YStack>
      <GridCardContent isGray icon={<FileIcon kind="file" mimeType={file.type} />} name={file.name}>
        <YStack ai="center" gap="$tw2">
          {hasFailed ? <CircleX size={40} color={color.indicatorRed} /> : <Spinner size="large" color="$primary" />}
          <Progress {...upload} />
        </YStack>
      </GridCardContent>
      {hasFailed && (
        <>
          <YStack pos="absolute" t={8} r={8}>
            <ClearButton id={id} name={file.name} />
          </YStack>
          <GridCardButton>
            <RetryButton id={id} name={file.name} />
          </GridCardButton>
        </>
      )}
    </YStack>
  );
}
