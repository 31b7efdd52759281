import { useState } from 'react';

import { VideoPlayer } from '@/features/attachments/video-player';
import { ZoomablePicture } from '@/features/attachments/zoomable-picture';
import { useI18nContext } from '@/i18n/i18n-context';
import { useRouter } from '@/services/navigation/use-router';
import { ListFailedItem, Screen, ScreenHeader, YStack } from '@/ui';

import { trimFileStr } from './trim-names';

const textOf = (param: string | string[] | undefined) => [param ?? ''].flat()[0] ?? '';

/** Which files the app shows itself. */
export const hasPreview = (mimeType = '') =>
  /^image\/(jpeg|jpg|png|gif|webp)$|^video\/(mp4|mpeg|webm|quicktime)$/.test(mimeType);

/** Plays a video or shows a picture, as large as the screen. The address says which. */
export function FilePreview() {
  const { LL } = useI18nContext();
  const { query, back } = useRouter();
  const [failures, setFailures] = useState({ count: 0, isFailed: false });
  const [uri, name, mimeType] = [textOf(query.uri), textOf(query.name), textOf(query.mimeType)];
  const retry = () => setFailures(({ count }) => ({ count: count + 1, isFailed: false }));
  return (
    <Screen maw="100%">
      <ScreenHeader>
        <ScreenHeader.BackButton onPress={back} />
        <ScreenHeader.Title>{trimFileStr(name, 30)}</ScreenHeader.Title>
      </ScreenHeader>
      {failures.isFailed || !uri ? (
        <ListFailedItem reason={LL.errors.serverTrouble()} onRetry={retry} />
      ) : (
        <YStack f={1} minHeight={0} pos="relative" bg="$neutralGray900">
          {mimeType.startsWith('image/') ? (
            <ZoomablePicture uri={uri} label={name} isShown />
          ) : (
            <VideoPlayer
              key={failures.count}
              uri={uri}
              onLoadFailed={() => setFailures(({ count }) => ({ count, isFailed: true }))}
            />
          )}
        </YStack>
      )}
    </Screen>
  );
}
