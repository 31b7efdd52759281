import { useEventListener } from 'expo';
import { useVideoPlayer, VideoView } from 'expo-video';
import { useEffect } from 'react';

export interface VideoPlayerProps {
  uri: string;
  onLoadFailed?: () => void;
}

/** Plays at once, rests at its start afterwards, and takes the room that its parent has left. */
export function VideoPlayer({ uri, onLoadFailed }: VideoPlayerProps) {
  const player = useVideoPlayer(uri);
  // A browser doesn't start it before it is on the page.
  useEffect(() => player.play(), [player]);
  useEventListener(player, 'playToEnd', () => {
    player.pause();
    player.currentTime = 0;
  });
  useEventListener(player, 'statusChange', ({ status }) => {
    if (status === 'error') onLoadFailed?.();
  });
  return <VideoView player={player} nativeControls contentFit="contain" style={{ flex: 1, width: '100%' }} />;
}
