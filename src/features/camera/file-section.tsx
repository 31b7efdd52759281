import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { fileKindOf, type QuestionFileKind, questionFileKinds } from '@/audits/attachments/report-files';
import { AddButtons } from '@/features/attachments/add-buttons';
import {
  ArrivingThumbnail,
  AttachmentThumbnail,
  AttachmentThumbnails,
} from '@/features/attachments/attachment-thumbnail';
import { type FileOwner, useFileIntake } from '@/features/attachments/use-file-intake';
import { useI18nContext } from '@/i18n/i18n-context';
import { type Capture } from '@/services/files/capture-result';
import { UPLOAD_STATUS } from '@/services/files/upload-rules';
import { ConfirmDialog } from '@/ui/confirm-dialog';

import { AttachmentOptions, CameraSheet } from './late-sheets';

interface SelectedFile {
  kind: QuestionFileKind;
  path: string;
  isMissing: boolean;
  /** The person wants another photo, and may choose where it comes from. */
  isSourceAsked?: boolean;
}

interface Props {
  owner: FileOwner;
  /** As they are now. */
  files: Record<QuestionFileKind, string[]>;
  /** With 0, none of the kind can be added. */
  limits: Record<QuestionFileKind, number>;
  isGalleryAllowed: boolean;
  isMissing?: (file: string) => boolean;
  /** The server will never take it. */
  isRefused?: (file: string) => boolean;
  /** What the person has to know of it. */
  problemOf?: (file: string) => string | undefined;
  /** The name of a document, as the person knows it. */
  titleOf?: (file: string) => string | undefined;
  asksBeforeDeletion?: boolean;
  /** They wait until the person starts them. */
  videosStartPaused?: boolean;
  /** Further buttons, behind those that add files. */
  children?: ReactNode;
}

/** Photos, videos and documents of a question or a product: to look at, add, change and delete. */
export function FileSection({
  owner,
  files,
  limits,
  isGalleryAllowed,
  isMissing = () => false,
  isRefused = () => false,
  problemOf = () => undefined,
  titleOf = () => undefined,
  asksBeforeDeletion = false,
  videosStartPaused,
  children,
}: Props) {
  const texts = useI18nContext().LL.inventory.review.deleteAttachmentAlert;
  const { arriving, getNewFiles, countFiles, keepCapture, pickPhotos, pickDocument, deleteFile } = useFileIntake(owner);
  const [selected, setSelected] = useState<SelectedFile>();
  const [isSheetOpen, setIsSheetOpen] = useState(false);
  const [isAsking, setIsAsking] = useState(false);
  const [camera, setCamera] = useState<{ mode: Capture['kind']; replaced?: string }>();
  const close = () => setIsSheetOpen(false);

  const change = (file: SelectedFile) => {
    const { kind, path: replaced } = file;
    if (kind === 'photos' && isGalleryAllowed) return setSelected({ ...file, isSourceAsked: true });
    close();
    if (kind === 'documents') void pickDocument(replaced);
    else setCamera({ mode: kind === 'photos' ? 'photo' : 'video', replaced });
  };

  return (
    <View style={styles.column}>
      <AttachmentThumbnails>
        {questionFileKinds.flatMap((kind) => [
          ...files[kind].map((file, position) => {
            const replacing = arriving.find((one) => one.kind === kind && one.replaced === file);
            return replacing ? (
              <ArrivingThumbnail key={replacing.uri} kind={fileKindOf[kind]} uri={replacing.uri} />
            ) : (
              <AttachmentThumbnail
                key={`${kind}/${position}`}
                kind={fileKindOf[kind]}
                path={file}
                title={titleOf(file)}
                position={position}
                isMissing={isMissing(file)}
                upload={isRefused(file) ? UPLOAD_STATUS.ERROR : undefined}
                onPress={() => {
                  setSelected({ kind, path: file, isMissing: isMissing(file) });
                  setIsSheetOpen(true);
                }}
              />
            );
          }),
          ...getNewFiles(kind).map((file) => (
            <ArrivingThumbnail key={file.uri} kind={fileKindOf[kind]} uri={file.uri} />
          )),
        ])}
      </AttachmentThumbnails>
      <AddButtons
        hasRoomFor={{
          photo: countFiles('photos') < limits.photos,
          video: countFiles('videos') < limits.videos,
          document: countFiles('documents') < limits.documents,
        }}
        isGalleryAllowed={isGalleryAllowed}
        onCamera={(mode) => setCamera({ mode })}
        onGallery={() => void pickPhotos(limits.photos)}
        onDocument={() => void pickDocument()}
      >
        {children}
      </AddButtons>
      {selected && (
        <AttachmentOptions
          file={
            selected.isSourceAsked
              ? undefined
              : { ...selected, kind: fileKindOf[selected.kind], startsPaused: videosStartPaused }
          }
          title={titleOf(selected.path)}
          problem={selected.isSourceAsked ? undefined : problemOf(selected.path)}
          isOpen={isSheetOpen}
          onClose={close}
          options={
            selected.isSourceAsked
              ? {
                  camera: () => {
                    close();
                    setCamera({ mode: 'photo', replaced: selected.path });
                  },
                  gallery: () => {
                    close();
                    void pickPhotos(limits.photos, selected.path);
                  },
                }
              : {
                  change: () => change(selected),
                  delete: () => {
                    close();
                    if (asksBeforeDeletion) setIsAsking(true);
                    else deleteFile(selected.kind, selected.path);
                  },
                }
          }
        />
      )}
      {selected && asksBeforeDeletion && (
        <ConfirmDialog
          open={isAsking}
          onOpenChange={setIsAsking}
          title={texts.title()}
          description={selected.kind === 'videos' ? texts.messageVideo() : texts.messagePhoto()}
          onConfirm={() => deleteFile(selected.kind, selected.path)}
        />
      )}
      {camera && (
        <CameraSheet
          onClose={() => setCamera(undefined)}
          mode={camera.mode}
          hasWatermark={camera.mode === 'photo'}
          onUse={(capture) => void keepCapture(capture, camera.replaced)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12 },
});
