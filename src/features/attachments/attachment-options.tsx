import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { type QuestionFileKind } from '@/audits/attachments/report-files';
import { useI18nContext } from '@/i18n/i18n-context';
import { ListItem, Sheet, YStack } from '@/ui';

import { QuestionAttachmentPreview } from './attachment-preview';
import { useKindName } from './attachment-thumbnail';

export interface SelectedFile {
  kind: QuestionFileKind;
  path: string;
  isMarked: boolean;
  /** The person wants another photo, and may choose where it comes from. */
  isSourceAsked?: boolean;
}

interface Props {
  file: SelectedFile;
  isOpen: boolean;
  onClose: () => void;
  onChange: () => void;
  onDelete: () => void;
  onCamera: () => void;
  onGallery: () => void;
}

/** Shows one file of a question, and what can be done with it. */
export function AttachmentOptions({ file, isOpen, onClose, ...actions }: Props) {
  const { LL } = useI18nContext();
  const { bottom } = useSafeAreaInsets();
  const kindName = useKindName(file.kind);
  const title = file.isSourceAsked
    ? LL.media.newImage()
    : (file.kind === 'documents' && file.path.split('/').at(-1)) || kindName;
  const options = file.isSourceAsked
    ? [
        { label: LL.media.camera(), onPress: actions.onCamera },
        { label: LL.media.gallery(), onPress: actions.onGallery },
      ]
    : [
        { label: LL.common.change(), onPress: actions.onChange },
        { label: LL.common.delete(), onPress: actions.onDelete },
      ];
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
      <Sheet.Frame pb={bottom + 8}>
        <Sheet.Header py="$tw3">
          <Sheet.Title>{title}</Sheet.Title>
          <Sheet.CloseButton />
        </Sheet.Header>
        {!file.isSourceAsked && <QuestionAttachmentPreview {...file} />}
        <YStack py="$tw2">
          {options.map(({ label, onPress }) => (
            <ListItem key={label} py="$tw3" onPress={onPress}>
              <ListItem.Text>{label}</ListItem.Text>
            </ListItem>
          ))}
        </YStack>
      </Sheet.Frame>
    </Sheet>
  );
}
