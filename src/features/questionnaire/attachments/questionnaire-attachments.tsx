import Camera from 'lucide-react-native/icons/camera';
import FilePlus from 'lucide-react-native/icons/file-plus';
import ImagePlus from 'lucide-react-native/icons/image-plus';
import Video from 'lucide-react-native/icons/video';
import { useDeferredValue, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Path } from 'react-native-svg';

import { type Capture } from '@/audits/attachments/capture-result';
import { questionFileKinds } from '@/audits/attachments/report-files';
import { type Question } from '@/domain/question';
import { CameraSheet } from '@/features/camera/camera-sheet';
import { useQuestion } from '@/features/questionnaire/question/open-question';
import { useReportAddress } from '@/features/questionnaire/report-address';
import { useFieldValue, useReportForm } from '@/features/questionnaire/report-form';
import { useI18nContext } from '@/i18n/i18n-context';
import { color } from '@/ui';

import { useMarkedPositions } from './attachment-marks';
import { AttachmentOptions, type SelectedFile } from './attachment-options';
import { ArrivingThumbnail, AttachmentThumbnail, AttachmentThumbnails } from './attachment-thumbnail';
import { useAllowQuestionnaireAccessGallery } from './gallery-access';
import { useOpenForm } from './question-files';
import { QuestionnaireAttachmentButton } from './questionnaire-attachment-button';
import { useQuestionAttachments } from './use-question-attachments';

interface Props {
  /** What the names of its files begin with. */
  filePath: string;
}

/** The photos, videos and documents of the question around it. */
export function QuestionnaireAttachments({ filePath }: Props) {
  useOpenForm(useReportAddress());
  const { question } = useQuestion();
  // The question's text and answers come first.
  const isDrawn = useDeferredValue(true, false);
  const { photoLimit, videoLimit, documentLimit } = question;
  const hasRoom = Boolean(photoLimit || videoLimit || documentLimit);
  if (!hasRoom && !questionFileKinds.some((kind) => question[kind]?.length)) return null;
  return <View style={hasRoom && styles.room}>{isDrawn && <Attachments filePath={filePath} />}</View>;
}

function useFiles() {
  const { path } = useQuestion();
  return {
    photos: useFieldValue<Question['photos']>([...path, 'photos']) ?? [],
    videos: useFieldValue<Question['videos']>([...path, 'videos']) ?? [],
    documents: useFieldValue<Question['documents']>([...path, 'documents']) ?? [],
  };
}

function useMarks() {
  const { path } = useQuestion();
  return {
    photos: useMarkedPositions(path, 'photos'),
    videos: useMarkedPositions(path, 'videos'),
    documents: useMarkedPositions(path, 'documents'),
  };
}

function Attachments({ filePath }: Props) {
  const { LL } = useI18nContext();
  const { path, question } = useQuestion();
  const form = useReportForm();
  const files = useFiles();
  const marks = useMarks();
  const isGalleryAllowed = useAllowQuestionnaireAccessGallery(form.getValue(['questions', path[1]!, 'allowGallery']));
  const { arriving, countFiles, keepCapture, pickPhotos, pickDocument, deleteFile } = useQuestionAttachments(filePath);

  const [selected, setSelected] = useState<SelectedFile>();
  const [isSheetOpen, setIsSheetOpen] = useState(false);
  const [camera, setCamera] = useState<{ mode: Capture['kind']; replaced?: string }>();
  const close = () => setIsSheetOpen(false);

  const { photoLimit = 0, videoLimit = 0, documentLimit = 0 } = question;
  const hasRoomForPhoto = countFiles('photos') < photoLimit;
  const buttons = [
    {
      isShown: hasRoomForPhoto,
      testID: 'audit-camera',
      label: `${LL.media.addPhoto()}: ${LL.media.camera()}`,
      icon: <Camera color={color.primary600} />,
      onPress: () => setCamera({ mode: 'photo' }),
    },
    {
      isShown: hasRoomForPhoto && isGalleryAllowed,
      testID: 'audit-add-from-gallery',
      label: `${LL.media.addPhoto()}: ${LL.media.gallery()}`,
      icon: <ImagePlus color={color.primary600} />,
      onPress: () => void pickPhotos(photoLimit),
    },
    {
      isShown: countFiles('videos') < videoLimit,
      testID: 'audit-add-video',
      label: LL.media.addVideo(),
      icon: (
        <Video color={color.primary600}>
          <Path d="M9 9.5v5M6.5 12h5" />
        </Video>
      ),
      onPress: () => setCamera({ mode: 'video' }),
    },
    {
      isShown: countFiles('documents') < documentLimit,
      testID: 'audit-add-document',
      label: LL.media.addFile(),
      icon: <FilePlus color={color.primary600} />,
      onPress: () => void pickDocument(),
    },
  ];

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
            const isMarked = marks[kind].includes(position);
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
      <View style={styles.buttons}>
        {buttons.map(
          ({ isShown, ...button }) => isShown && <QuestionnaireAttachmentButton key={button.testID} {...button} />,
        )}
      </View>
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
  // Of the buttons, which come a moment later.
  room: { minHeight: 48 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 8 },
});
