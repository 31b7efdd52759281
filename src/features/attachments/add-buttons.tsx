/*
 * Draws the row of buttons that add a photo, video or document to a question. It decides only
 * which buttons appear; taking, picking and storing files is left to the callbacks. The parent
 * works out the room for each kind and passes it in, so a button disappears as soon as its kind is
 * full.
 */
import Camera from 'lucide-react-native/icons/camera';
import FilePlus from 'lucide-react-native/icons/file-plus';
import ImagePlus from 'lucide-react-native/icons/image-plus';
import Video from 'lucide-react-native/icons/video';
import { type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Path } from 'react-native-svg';

import { useI18nContext } from '@/i18n/i18n-context';
import { type Capture } from '@/services/files/capture-result';
import { color } from '@/ui';

import { QuestionnaireAttachmentButton } from './questionnaire-attachment-button';

interface Props {
  /**
   * Each kind is judged by itself: a full set of photos leaves the video button in place.
   */
  hasRoomFor: { photo: boolean; video: boolean; document: boolean };
  /**
   * Counts only while there is room for a photo; with `photo` false the gallery stays hidden even
   * if this is true.
   */
  isGalleryAllowed: boolean;
  /**
   * Serves two buttons, and the mode tells them apart: 'photo' or 'video'.
   */
  onCamera: (mode: Capture['kind']) => void;
  onGallery: () => void;
  onDocument: () => void;
  /** Further buttons, behind these. */
  children?: ReactNode;
}

/** Only what there is room for is offered. */
export function AddButtons({ hasRoomFor, isGalleryAllowed, onCamera, onGallery, onDocument, children }: Props) {
  const { addPhoto, addVideo, addFile, camera, gallery } = useI18nContext().LL.media;
  // Without this, a padded and coloured band with nothing in it would remain. Further buttons keep
  // the row alive: with all three kinds full and `children` given, they stand in it alone.
  if (!children && !Object.values(hasRoomFor).includes(true)) return null;
  // The `Path` inside the video icon adds a plus sign: two strokes of length 5 that cross at 9,
  // 12.
  return (
    <View style={styles.row}>
      {hasRoomFor.photo && (
        <QuestionnaireAttachmentButton
          testID="audit-camera"
          label={`${addPhoto()}: ${camera()}`}
          isMain
          icon={<Camera size={32} color={color.primary600} />}
          onPress={() => onCamera('photo')}
        />
      )}
      {hasRoomFor.photo && isGalleryAllowed && (
        <QuestionnaireAttachmentButton
          testID="audit-add-from-gallery"
          label={`${addPhoto()}: ${gallery()}`}
          icon={<ImagePlus color={color.primary600} />}
          onPress={onGallery}
        />
      )}
      {hasRoomFor.video && (
        <QuestionnaireAttachmentButton
          testID="audit-add-video"
          label={addVideo()}
          icon={
            <Video color={color.primary600}>
              <Path d="M9 9.5v5M6.5 12h5" />
            </Video>
          }
          onPress={() => onCamera('video')}
        />
      )}
      {hasRoomFor.document && (
        <QuestionnaireAttachmentButton
          testID="audit-add-document"
          label={addFile()}
          icon={<FilePlus color={color.primary600} />}
          onPress={onDocument}
        />
      )}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    width: '100%',
    maxWidth: 480,
    alignSelf: 'center',
    flexDirection: 'row',
    gap: 8,
    padding: 8,
    borderRadius: 36,
    backgroundColor: color.primary50,
  },
});
