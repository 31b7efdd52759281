import { useState } from 'react';

import { VideoPlayer } from '@/features/attachments/video-player';
import { ZoomablePicture } from '@/features/attachments/zoomable-picture';
import { useRouter } from '@/services/navigation/use-router';
import { ListFailedItem, Screen, ScreenHeader, Spinner, YStack } from '@/ui';

import { findFreshEntry } from './repository-queries';
import { trimFileStr } from './trim-names';

const textOf = (param: string | string[] | undefined) => [param ?? ''].flat()[0] ?? '';

/** Which files the app shows itself. */
export const hasPreview = (mimeType = '') =>
  /^image\/(jpeg|jpg|png|gif|webp)$|^video\/(mp4|mpeg|webm|quicktime)$/.test(mimeType);

/** Plays a video or shows a picture, as large as the screen. The address says which. */
export function FilePreview() {
  const { query, back } = useRouter();
  const [name, mimeType] = [textOf(query.name), textOf(query.mimeType)];
  const [{ uri, tries }, setFile] = useState({ uri: textOf(query.uri), tries: 1 });
  const [state, setState] = useState<'shown' | 'failed' | 'retrying'>(uri ? 'shown' : 'failed');

  /** The address of a file ends after some time: the list has a new one. */
  const retry = async () => {
    setState('retrying');
    const fresh = await findFreshEntry(textOf(query.entityID)).catch(() => undefined);
    const next = fresh?.signedURL ?? uri;
    setFile({ uri: next, tries: tries + 1 });
    setState(next ? 'shown' : 'failed');
  };
  // That is the likeliest reason, so nobody has to ask for it.
  const fail = () => (tries > 1 ? setState('failed') : void retry());

  return (
    <Screen maw="100%">
      <ScreenHeader>
        <ScreenHeader.BackButton onPress={back} />
        <ScreenHeader.Title>{trimFileStr(name, 30)}</ScreenHeader.Title>
      </ScreenHeader>
      {state === 'failed' ? (
        <ListFailedItem onRetry={() => void retry()} />
      ) : (
        <YStack f={1} minHeight={0} pos="relative" jc="center" bg="$neutralGray900">
          {state === 'retrying' ? (
            <Spinner size="large" color="$shade0" />
          ) : mimeType.startsWith('image/') ? (
            <ZoomablePicture key={tries} uri={uri} label={name} onLoadFailed={fail} />
          ) : (
            <VideoPlayer key={tries} uri={uri} onLoadFailed={fail} />
          )}
        </YStack>
      )}
    </Screen>
  );
}
