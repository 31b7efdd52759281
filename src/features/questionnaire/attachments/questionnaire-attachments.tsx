import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useFieldValue } from '@/audits/answering/use-entry-form';
import { getAttachmentMetadataKey } from '@/audits/attachments/attachment-metadata';
import { isMissing } from '@/audits/attachments/missing-files';
import { fileKindOf, type QuestionFileKind, questionFileKinds } from '@/audits/attachments/report-files';
import { type CachedReport } from '@/audits/reports/cached-report';
import { type Question } from '@/domain/question';
import { AddButtons } from '@/features/attachments/add-buttons';
import { AttachmentOptions } from '@/features/attachments/attachment-options';
import {
  ArrivingThumbnail,
  AttachmentThumbnail,
  AttachmentThumbnails,
} from '@/features/attachments/attachment-thumbnail';
import { useAllowQuestionnaireAccessGallery } from '@/features/attachments/gallery-access';
import { CameraSheet } from '@/features/camera/camera-sheet';
import { useQuestion } from '@/features/questionnaire/question/open-question';
import { useReportForm } from '@/features/questionnaire/report-form';
import { type Capture } from '@/services/files/capture-result';

import { useQuestionAttachments } from './use-question-attachments';

interface Props {
  /** What the names of its files begin with. */
  filePath: string;
}

/** The photos, videos and documents of the question around it. */
export function QuestionnaireAttachments({ filePath }: Props) {
  const { question } = useQuestion();
  const { photoLimit, videoLimit, documentLimit } = question;
  const hasRoom = Boolean(photoLimit || videoLimit || documentLimit);
  if (!hasRoom && !questionFileKinds.some((kind) => question[kind]?.length)) return null;
  return <Attachments filePath={filePath} />;
}

function useFiles() {
  const { path } = useQuestion();
  return {
    photos: useFieldValue<Question['photos']>([...path, 'photos']) ?? [],
    videos: useFieldValue<Question['videos']>([...path, 'videos']) ?? [],
    documents: useFieldValue<Question['documents']>([...path, 'documents']) ?? [],
  };
}

interface SelectedFile {
  kind: QuestionFileKind;
  path: string;
  isMissing: boolean;
  /** The person wants another photo, and may choose where it comes from. */
  isSourceAsked?: boolean;
}

function Attachments({ filePath }: Props) {
  const { path, question } = useQuestion();
  const form = useReportForm();
  const files = useFiles();
  const missingFiles = useFieldValue<string[]>(['missingFiles']);
  const details = useFieldValue<CachedReport['attachmentDetails']>(['attachmentDetails']);
  const titleOf = (file: string) => details?.[getAttachmentMetadataKey(file)]?.name;
  const isGalleryAllowed = useAllowQuestionnaireAccessGallery(form.getValue(['questions', path[1]!, 'allowGallery']));
  const { arriving, getNewFiles, countFiles, keepCapture, pickPhotos, pickDocument, deleteFile } =
    useQuestionAttachments(filePath);

  const [selected, setSelected] = useState<SelectedFile>();
  const [isSheetOpen, setIsSheetOpen] = useState(false);
  const [camera, setCamera] = useState<{ mode: Capture['kind']; replaced?: string }>();
  const close = () => setIsSheetOpen(false);

  const { photoLimit = 0, videoLimit = 0, documentLimit = 0 } = question;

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
                isMissing={isMissing(missingFiles, file)}
                onPress={() => {
                  setSelected({ kind, path: file, isMissing: isMissing(missingFiles, file) });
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
          photo: countFiles('photos') < photoLimit,
          video: countFiles('videos') < videoLimit,
          document: countFiles('documents') < documentLimit,
        }}
        isGalleryAllowed={isGalleryAllowed}
        onCamera={(mode) => setCamera({ mode })}
        onGallery={() => void pickPhotos(photoLimit)}
        onDocument={() => void pickDocument()}
      />
      {selected && (
        <AttachmentOptions
          file={selected.isSourceAsked ? undefined : { ...selected, kind: fileKindOf[selected.kind] }}
          title={titleOf(selected.path)}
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
                    void pickPhotos(photoLimit, selected.path);
                  },
                }
              : {
                  change: () => change(selected),
                  delete: () => {
                    close();
                    deleteFile(selected.kind, selected.path);
                  },
                }
          }
        />
      )}
      {camera && (
        <CameraSheet
          open
          onOpenChange={() => setCamera(undefined)}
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
