import Info from 'lucide-react-native/icons/info';
import { useEffect, useState } from 'react';

import { AddButtons } from '@/features/attachments/add-buttons';
import {
  ArrivingThumbnail,
  AttachmentThumbnail,
  AttachmentThumbnails,
} from '@/features/attachments/attachment-thumbnail';
import { useUploadIntake } from '@/features/attachments/use-upload-intake';
import { useI18nContext } from '@/i18n/i18n-context';
import { fetchAhead } from '@/platform/fetch-ahead';
import { PickError } from '@/platform/pick-error';
import { type Capture } from '@/services/files/capture-result';
import { type FileKind } from '@/services/files/file-kind';
import { FILE_SIZE_LIMIT, getFileKind, UPLOAD_STATUS } from '@/services/files/upload-rules';
import { useUploadFileAttachment } from '@/services/files/use-upload-file-attachment';
import { failureReason } from '@/services/query/mutation-failure';
import { color, Text, XStack, YStack } from '@/ui';

import { AttachmentOptions, CameraSheet, loadFileSheets } from './late-sheets';

const kinds: FileKind[] = ['photo', 'video', 'document'];

/** Only documents have names that people know. */
const titleOf = ({ name }: { name: string }) => (getFileKind(name) === 'document' ? name : undefined);

interface Props {
  /** The name of the list that the files go into: `useUploadFileAttachment` gives its state. */
  draft: string;
}

/** Photos, videos and documents that are uploaded as they are added: to a comment, a new issue, a request. */
export function UploadSection({ draft }: Props) {
  const { LL } = useI18nContext();
  const [{ attachments, arriving }, { retryAttachment, deleteAttachment }] = useUploadFileAttachment(draft);
  const { freeSlots, keepCapture, pickPhotos, pickDocument } = useUploadIntake(draft);
  const [cameraMode, setCameraMode] = useState<Capture['kind']>();
  const [selectedID, setSelectedID] = useState('');
  const [isSheetOpen, setIsSheetOpen] = useState(false);
  const selected = attachments[selectedID];
  const hasRoom = freeSlots > 0;
  // The network may have gone by the time that somebody wants the camera.
  useEffect(() => fetchAhead(loadFileSheets), []);

  const closeAfter = (change: (id: string) => void) => () => {
    setIsSheetOpen(false);
    change(selectedID);
  };

  return (
    <YStack gap="$tw3">
      {(Object.keys(attachments).length > 0 || arriving.length > 0) && (
        <AttachmentThumbnails>
          {kinds.flatMap((kind) =>
            Object.entries(attachments)
              .filter(([, { file }]) => getFileKind(file.name) === kind)
              .map(([id, { file, status }], position) => (
                <AttachmentThumbnail
                  key={id}
                  kind={kind}
                  path={file.path}
                  title={titleOf(file)}
                  position={position}
                  isMissing={false}
                  upload={status}
                  onPress={() => {
                    setSelectedID(id);
                    setIsSheetOpen(true);
                  }}
                />
              )),
          )}
          {arriving.map(({ kind, uri }) => (
            <ArrivingThumbnail key={uri} kind={kind} uri={uri} />
          ))}
        </AttachmentThumbnails>
      )}
      <AddButtons
        hasRoomFor={{ photo: hasRoom, video: hasRoom, document: hasRoom }}
        isGalleryAllowed
        onCamera={setCameraMode}
        onGallery={() => void pickPhotos()}
        onDocument={() => void pickDocument()}
      />
      <Hints />
      {selected && (
        <AttachmentOptions
          file={{
            kind: getFileKind(selected.file.name),
            path: selected.file.path,
            isMissing: false,
            startsPaused: true,
          }}
          title={titleOf(selected.file)}
          problem={
            selected.status === UPLOAD_STATUS.ERROR
              ? [LL.repository.error.uploadFailed(), failureReason(selected.error)].filter(Boolean).join(': ')
              : undefined
          }
          isOpen={isSheetOpen}
          onClose={() => setIsSheetOpen(false)}
          options={{
            // What can't be read is no better the next time.
            retry:
              selected.status === UPLOAD_STATUS.ERROR && !(selected.error instanceof PickError)
                ? closeAfter(retryAttachment)
                : undefined,
            delete: closeAfter(deleteAttachment),
          }}
        />
      )}
      {cameraMode && (
        <CameraSheet
          onClose={() => setCameraMode(undefined)}
          mode={cameraMode}
          hasWatermark={cameraMode === 'photo'}
          maxBytes={FILE_SIZE_LIMIT}
          onUse={(capture) => void keepCapture(capture)}
        />
      )}
    </YStack>
  );
}

/** What can be added. */
function Hints() {
  const texts = useI18nContext().LL.issue.issues.issueActivity;
  return (
    <XStack gap="$tw2" p="$tw3" br="$tw2" bg="$neutralGray50">
      <Info size={16} color={color.neutralGray600} />
      <YStack f={1}>
        <Text caption>{texts.max10Attachments()}</Text>
        <Text caption bold>
          {texts.supportedSizeFormat()}:
        </Text>
        {[texts.maxSize(), texts.imgType(), texts.docType(), texts.vidType()].map((line) => (
          <Text key={line} caption>
            • {line}
          </Text>
        ))}
      </YStack>
    </XStack>
  );
}
