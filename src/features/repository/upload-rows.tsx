import { useI18nContext } from '@/i18n/i18n-context';
import { Button, ListItem, Spinner, Text, YStack } from '@/ui';

import { FileIcon } from './file-icon';
import { useRepositoryUpload, useUploadsIn } from './uploads';

/** Files on their way into the folder that is open, or to the top. */
export function UploadRows({ parentID }: { parentID: string }) {
  const { LL } = useI18nContext();
  const uploads = useUploadsIn(parentID);
  const { retry } = useRepositoryUpload();
  return uploads.map(({ id, file, hasFailed, progress }) => (
    <ListItem key={id} py="$tw3">
      <FileIcon kind="file" mimeType={file.type} />
      <YStack f={1} gap="$tw1">
        <Text>{file.name}</Text>
        <Text caption gray={!hasFailed} red={hasFailed} role="status">
          {hasFailed ? LL.repository.error.uploadFailed() : LL.inventory.review.uploadProgress()}
          {!hasFailed && progress !== undefined && ` ${progress}%`}
        </Text>
      </YStack>
      {hasFailed ? (
        <Button variant="outlined" aria-label={`${LL.common.retry()}: ${file.name}`} onPress={() => retry(id)}>
          {LL.common.retry()}
        </Button>
      ) : (
        <Spinner color="$primary" />
      )}
    </ListItem>
  ));
}
