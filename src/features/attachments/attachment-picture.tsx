import FileX from 'lucide-react-native/icons/file-x';
import ImageOff from 'lucide-react-native/icons/image-off';
import VideoOff from 'lucide-react-native/icons/video-off';
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { useI18nContext } from '@/i18n/i18n-context';
import { Thumbnail } from '@/platform/thumbnail';
import { VideoFrame } from '@/platform/video-frame';
import { useAttachmentAddress } from '@/services/files/attachment-address';
import { type FileKind } from '@/services/files/file-kind';
import { isReferenceKey } from '@/services/files/stored-paths';
import { color } from '@/ui';
import { plainText } from '@/ui/plain-look';

const brokenIcons = { photo: ImageOff, video: VideoOff, document: FileX };

interface BrokenProps {
  kind: FileKind;
  /** The server has it when this is its key: then nothing is lost, and the person reads that. */
  path?: string;
  iconSize?: number;
}

/** Stands for a file that can't be shown. One that isn't there has a red border. */
export function BrokenFile({ kind, path = '', iconSize = 30 }: BrokenProps) {
  const { notOpened } = useI18nContext().LL.errors;
  const Icon = brokenIcons[kind];
  if (isReferenceKey(path)) {
    return (
      <View style={[StyleSheet.absoluteFill, styles.middle, styles.elsewhere]}>
        <Text style={styles.words} maxFontSizeMultiplier={1}>
          {notOpened()}
        </Text>
      </View>
    );
  }
  return (
    <View style={[StyleSheet.absoluteFill, styles.middle, styles.broken]}>
      <Icon size={iconSize} color={color.neutralGray800} />
    </View>
  );
}

interface Props {
  kind: 'photo' | 'video';
  path: string;
  fit?: 'cover' | 'contain';
  iconSize?: number;
}

/** The picture of a stored photo or video. It fills its parent. */
export function AttachmentPicture({ kind, path, fit = 'cover', iconSize }: Props) {
  const picture = useAttachmentAddress(path);
  const [load, setLoad] = useState<'running' | 'failed' | 'done'>('running');
  const onLoad = () => setLoad('done');
  const onLoadFailed = () => {
    setLoad('failed');
    picture.onLoadFailed();
  };

  if (picture.state === 'missing') {
    // Not every device can draw a video that it can play.
    return kind === 'video' && load === 'failed' ? null : <BrokenFile kind={kind} path={path} iconSize={iconSize} />;
  }
  return (
    <>
      {picture.state === 'ready' &&
        (kind === 'photo' ? (
          <Thumbnail uri={picture.address} cacheKey={path} fit={fit} onLoad={onLoad} onLoadFailed={onLoadFailed} />
        ) : (
          <VideoFrame uri={picture.address} onLoad={onLoad} onLoadFailed={onLoadFailed} />
        ))}
      {load !== 'done' && <ActivityIndicator color={color.primary600} style={StyleSheet.absoluteFill} />}
    </>
  );
}

const styles = StyleSheet.create({
  middle: { alignItems: 'center', justifyContent: 'center' },
  elsewhere: { padding: 4, backgroundColor: color.neutralGray100 },
  words: { ...plainText, fontSize: 10, lineHeight: 13, textAlign: 'center' },
  broken: { borderWidth: 2, borderRadius: 8, borderColor: color.indicatorred },
});
