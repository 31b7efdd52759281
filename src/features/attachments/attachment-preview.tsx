import { useAttachmentAddress } from '@/services/files/attachment-address';
import { type FileKind } from '@/services/files/file-kind';
import { Spinner, useWindowDimensions, View } from '@/ui';

import { AttachmentPicture, BrokenFile } from './attachment-picture';
import { VideoPlayer } from './video-player';

const ICON_SIZE = 50;

interface Props {
  kind: FileKind;
  path: string;
  /** Known to be gone, so that it isn't loaded. */
  isMissing: boolean;
  /** A video waits until the person starts it. */
  startsPaused?: boolean;
}

/** A photo or video as large as its sheet allows. Documents are only told apart by their names. */
export function QuestionAttachmentPreview({ kind, path, isMissing, startsPaused }: Props) {
  const { width, height } = useWindowDimensions();
  const isBroken = isMissing || !path;
  if (kind === 'document' && !isBroken) return null;
  // The sheet's buttons need their place on wide screens, too.
  const size = Math.min(width - 30, height * 0.55);
  return (
    <View als="center" w={size} h={size} br="$tw2" ov="hidden" bg={kind === 'video' ? 'black' : undefined}>
      {isBroken ? (
        <BrokenFile kind={kind} iconSize={ICON_SIZE} />
      ) : kind === 'video' ? (
        <Video path={path} startsPaused={startsPaused} />
      ) : (
        <AttachmentPicture kind="photo" path={path} fit="contain" iconSize={ICON_SIZE} />
      )}
    </View>
  );
}

function Video({ path, startsPaused }: Pick<Props, 'path' | 'startsPaused'>) {
  const video = useAttachmentAddress(path);
  if (video.state === 'ready') {
    return <VideoPlayer uri={video.address} startsPaused={startsPaused} onLoadFailed={video.onLoadFailed} />;
  }
  if (video.state === 'missing') return <BrokenFile kind="video" path={path} iconSize={ICON_SIZE} />;
  return <Spinner f={1} color="$shade0" />;
}
