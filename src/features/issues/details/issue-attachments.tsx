import { QuestionAttachmentPreview } from '@/features/attachments/attachment-preview';
import { AttachmentThumbnail, AttachmentThumbnails, useKindName } from '@/features/attachments/attachment-thumbnail';
import { useI18nContext } from '@/i18n/i18n-context';
import { useAttachmentAddress } from '@/services/files/attachment-address';
import { type FileKind } from '@/services/files/file-kind';
import { Button, Sheet, Text, YStack } from '@/ui';
import { useOpenAddress } from '@/ui/open-address';

/** Folders of stored files. In the address of a download they are encoded. */
const folders: Record<FileKind, string[]> = {
  photo: ['image', 'photo'],
  video: ['video'],
  document: ['document'],
};

const isIn = (address: string, kind: FileKind) =>
  folders[kind].some((folder) => address.includes(`/${folder}/`) || address.includes(`%2F${folder}%2F`));

export interface ShownFile {
  kind: FileKind;
  address: string;
}

interface Props {
  attachmentsURL: readonly string[];
  /** Draws `AttachmentViewer`: not in a row of a list, which may be drawn anew while somebody looks at the file. */
  onShow: (file: ShownFile) => void;
}

/** Photos first, then videos, then documents. What is in no folder of files isn't one. */
export function IssueAttachments({ attachmentsURL, onShow }: Props) {
  const { LL } = useI18nContext();
  const kinds = Object.keys(folders) as FileKind[];
  return (
    <YStack gap="$tw2">
      <Text bold>{LL.issue.issues.issueDetails.attachments()}:</Text>
      <AttachmentThumbnails>
        {kinds.flatMap((kind) =>
          attachmentsURL
            .filter((address) => isIn(address, kind))
            .map((address, position) => (
              <AttachmentThumbnail
                key={`${kind} ${address}`}
                kind={kind}
                path={address}
                position={position}
                isMissing={false}
                onPress={() => onShow({ kind, address })}
              />
            )),
        )}
      </AttachmentThumbnails>
    </YStack>
  );
}

export function AttachmentViewer({ kind, address, onClose }: ShownFile & { onClose: () => void }) {
  const { LL } = useI18nContext();
  const name = useKindName(kind);
  const file = useAttachmentAddress(address);
  const openAddress = useOpenAddress();
  return (
    <Sheet modal open disableDrag snapPointsMode="fit" onOpenChange={(isOpen: boolean) => isOpen || onClose()}>
      <Sheet.Overlay />
      <Sheet.Frame>
        <Sheet.Header>
          <Sheet.Title>{name}</Sheet.Title>
          <Sheet.CloseButton />
        </Sheet.Header>
        <QuestionAttachmentPreview kind={kind} path={address} isMissing={false} startsPaused />
        <Sheet.Footer p="$tw4">
          <Button
            f={1}
            disabled={file.state !== 'ready'}
            onPress={() => file.state === 'ready' && void openAddress(file.address)}
          >
            {LL.common.download()}
          </Button>
        </Sheet.Footer>
      </Sheet.Frame>
    </Sheet>
  );
}
