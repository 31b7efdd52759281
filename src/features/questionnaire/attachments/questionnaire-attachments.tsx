import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useFieldValue } from '@/audits/answering/use-entry-form';
import { useIsMissing } from '@/audits/attachments/missing-files';
import { questionFileKinds } from '@/audits/attachments/report-files';
import { type Question } from '@/domain/question';
import { AddButtons } from '@/features/attachments/add-buttons';
import { AttachmentOptions, type SelectedFile } from '@/features/attachments/attachment-options';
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

function Attachments({ filePath }: Props) {
  const { path, question } = useQuestion();
  const form = useReportForm();
  const files = useFiles();
  const isMissing = useIsMissing();
  const isGalleryAllowed = useAllowQuestionnaireAccessGallery(form.getValue(['questions', path[1]!, 'allowGallery']));
  const { arriving, countFiles, keepCapture, pickPhotos, pickDocument, deleteFile } = useQuestionAttachments(filePath);

  const [selected, setSelected] = useState<SelectedFile>();
  const [isSheetOpen, setIsSheetOpen] = useState(false);
  const [camera, setCamera] = useState<{ mode: Capture['kind']; replaced?: string }>();
  const close = () => setIsSheetOpen(false);

  const { photoLimit = 0, videoLimit = 0, documentLimit = 0 } = question;

  const change = ({ kind, path: replaced }: SelectedFile) => {
    if (kind === 'photos' && isGalleryAllowed) return setSelected({ ...selected!, isSourceAsked: true });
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
            const isMarked = isMissing(file);
            return replacing ? (
              <ArrivingThumbnail key={`${kind}/${position}`} file={replacing} />
            ) : (
              <AttachmentThumbnail
                key={`${kind}/${position}`}
                {...{ kind, position, isMarked }}
                path={file}
                onPress={() => {
                  setSelected({ kind, path: file, isMarked });
                  setIsSheetOpen(true);
                }}
              />
            );
          }),
          ...arriving
            .filter((file) => file.kind === kind && !file.replaced)
            .map((file) => <ArrivingThumbnail key={file.uri} file={file} />),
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
          file={selected}
          isOpen={isSheetOpen}
          onClose={close}
          onChange={() => change(selected)}
          onDelete={() => {
            close();
            deleteFile(selected.kind, selected.path);
          }}
          onCamera={() => {
            close();
            setCamera({ mode: 'photo', replaced: selected.path });
          }}
          onGallery={() => {
            close();
            void pickPhotos(photoLimit, selected.path);
          }}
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
