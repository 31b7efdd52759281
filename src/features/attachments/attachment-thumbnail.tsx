import Check from 'lucide-react-native/icons/check';
import CircleAlert from 'lucide-react-native/icons/circle-alert';
import FileText from 'lucide-react-native/icons/file-text';
import Play from 'lucide-react-native/icons/play';
import { type PropsWithChildren, type ReactNode } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';

import { useI18nContext } from '@/i18n/i18n-context';
import { Thumbnail } from '@/platform/thumbnail';
import { type FileKind } from '@/services/files/file-kind';
import { UPLOAD_STATUS } from '@/services/files/upload-rules';
import { color, routerFonts } from '@/ui';

import { AttachmentPicture, BrokenFile } from './attachment-picture';

/** Small pictures side by side, in as many rows as they need. */
export const AttachmentThumbnails = ({ children }: PropsWithChildren) => <View style={styles.row}>{children}</View>;

export function useKindName(kind: FileKind): string {
  const { media } = useI18nContext().LL;
  return { photo: media.image, video: media.video, document: media.document }[kind]();
}

interface Props {
  kind: FileKind;
  path: string;
  /** The name of a document, as the person knows it: it stands beside the picture. */
  title?: string;
  /** From 0. */
  position: number;
  /** Known to be gone, so that it isn't loaded. */
  isMissing: boolean;
  /** The state of a file that is uploaded as soon as it is added. */
  upload?: UPLOAD_STATUS;
  onPress: () => void;
}

export function AttachmentThumbnail({ kind, path, title, position, isMissing, upload, onPress }: Props) {
  const uploadText = useUploadText(upload);
  const name = useKindName(kind);
  const content = (): ReactNode => {
    if (isMissing || !path) return <BrokenFile kind={kind} iconSize={kind === 'document' ? 24 : 30} />;
    if (kind === 'document') {
      // An address from the server ends with its signature. In a path, both signs belong to the name.
      const extension = path
        .replace(/^(https?:[^?#]*).*/, '$1')
        .split('.')
        .at(-1);
      return (
        <View style={styles.document}>
          <FileText color={color.primary} />
          <Text numberOfLines={1} style={styles.extension}>
            .{extension}
          </Text>
        </View>
      );
    }
    return (
      <>
        <AttachmentPicture key={path} kind={kind} path={path} />
        {kind === 'video' && (
          <View style={styles.play}>
            <Play size={32} color={color.shade0} fill={color.shade0} />
          </View>
        )}
      </>
    );
  };
  return (
    <Pressable
      role="button"
      aria-label={[`${name} ${position + 1}`, title, uploadText].filter(Boolean).join(': ')}
      style={title ? styles.titled : styles.tile}
      onPress={onPress}
    >
      {title ? (
        <>
          <View style={styles.tile}>
            {content()}
            <UploadMark upload={upload} />
          </View>
          <Text numberOfLines={3} style={styles.title}>
            {title}
          </Text>
        </>
      ) : (
        <>
          {content()}
          <UploadMark upload={upload} />
        </>
      )}
    </Pressable>
  );
}

function useUploadText(upload: UPLOAD_STATUS | undefined): string | undefined {
  const { inventory, repository } = useI18nContext().LL;
  if (!upload || upload === UPLOAD_STATUS.COMPLETED) return undefined;
  return upload === UPLOAD_STATUS.ERROR ? repository.error.uploadFailed() : inventory.review.uploadProgress();
}

/** In a corner of the picture. */
function UploadMark({ upload }: { upload: UPLOAD_STATUS | undefined }) {
  if (!upload) return null;
  return (
    <View style={styles.mark}>
      {upload === UPLOAD_STATUS.COMPLETED ? (
        <Check size={14} color={color.primary} strokeWidth={3} />
      ) : upload === UPLOAD_STATUS.ERROR ? (
        <CircleAlert size={16} color={color.indicatorred} strokeWidth={2.5} />
      ) : (
        <ActivityIndicator size={14} color={color.primary600} />
      )}
    </View>
  );
}

/** What was just taken or picked, until it is in its place. */
export const ArrivingThumbnail = ({ kind, uri }: { kind: FileKind; uri: string }) => (
  <View aria-busy style={styles.tile}>
    {kind === 'photo' && (
      <View style={[StyleSheet.absoluteFill, styles.faint]}>
        <Thumbnail uri={uri} />
      </View>
    )}
    <ActivityIndicator color={color.primary600} style={StyleSheet.absoluteFill} />
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  tile: {
    width: 72,
    height: 72,
    // White pictures need an edge.
    borderWidth: 1,
    borderRadius: 8,
    borderColor: color.neutralGray200,
    overflow: 'hidden',
    backgroundColor: color.neutralGray100,
  },
  // Wide enough to tell two names apart that begin alike.
  titled: { flexGrow: 1, flexBasis: 232, maxWidth: 360, flexDirection: 'row', alignItems: 'center', gap: 8 },
  // A name without a space has to break, too.
  title: { ...routerFonts.regular, flex: 1, minWidth: 0, fontSize: 14, lineHeight: 21, color: color.neutralGray800 },
  faint: { opacity: 0.5 },
  document: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 4, paddingHorizontal: 4 },
  extension: { ...routerFonts.regular, fontSize: 12, lineHeight: 18, color: color.neutralGray800 },
  mark: {
    position: 'absolute',
    right: 4,
    bottom: 4,
    width: 20,
    height: 20,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 10,
    backgroundColor: color.shade0,
    pointerEvents: 'none',
  },
  play: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
});
