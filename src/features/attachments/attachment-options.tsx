import { type ComponentProps } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { Alert, ListItem, Sheet, YStack } from '@/ui';

import { QuestionAttachmentPreview } from './attachment-preview';
import { useKindName } from './attachment-thumbnail';

interface Props {
  /** Shown above the options. Without one they are about a new photo. */
  file?: ComponentProps<typeof QuestionAttachmentPreview>;
  /** The name of a document, as the person knows it. */
  title?: string;
  /** Stands below the heading. */
  problem?: string;
  isOpen: boolean;
  onClose: () => void;
  /** Only these are offered. */
  options: Partial<Record<'camera' | 'gallery' | 'retry' | 'change' | 'delete', () => void>>;
}

function useTitle({ file, title }: Pick<Props, 'file' | 'title'>): string {
  const { LL } = useI18nContext();
  const kindName = useKindName(file?.kind ?? 'photo');
  if (!file) return LL.media.newImage();
  return title || (file.kind === 'document' && file.path.split('/').at(-1)) || kindName;
}

/** Shows one file and what can be done with it, or asks where a new photo comes from. */
export function AttachmentOptions({ file, title, problem, isOpen, onClose, options }: Props) {
  const { LL } = useI18nContext();
  const heading = useTitle({ file, title });
  const rows = [
    { label: LL.media.camera(), onPress: options.camera },
    { label: LL.media.gallery(), onPress: options.gallery },
    { label: LL.common.retry(), onPress: options.retry },
    { label: LL.common.change(), onPress: options.change },
    { label: LL.common.delete(), onPress: options.delete },
  ].filter(({ onPress }) => onPress);
  return (
    <Sheet
      modal
      open={isOpen}
      onOpenChange={(isStillOpen: boolean) => isStillOpen || onClose()}
      snapPointsMode="fit"
      dismissOnSnapToBottom
      unmountChildrenWhenHidden
    >
      <Sheet.Overlay />
      <Sheet.Frame pb="$tw2">
        <Sheet.Header py="$tw3">
          <Sheet.Title numberOfLines={2}>{heading}</Sheet.Title>
          <Sheet.CloseButton />
        </Sheet.Header>
        {problem && (
          <Alert variant="error" mx="$tw4" mb="$tw3" role="status">
            <Alert.Icon />
            <Alert.Text>{problem}</Alert.Text>
          </Alert>
        )}
        {file && <QuestionAttachmentPreview {...file} />}
        <YStack py="$tw2">
          {rows.map(({ label, onPress }) => (
            <ListItem key={label} py="$tw3" onPress={onPress}>
              <ListItem.Text>{label}</ListItem.Text>
            </ListItem>
          ))}
        </YStack>
      </Sheet.Frame>
    </Sheet>
  );
}
