import { useEventListener } from 'expo';
import { useVideoPlayer, VideoView } from 'expo-video';
import { useEffect } from 'react';

export interface VideoPlayerProps {
  uri: string;
  /** Waits until the person starts it. Otherwise it plays at once. */
  startsPaused?: boolean;
  onLoadFailed?: () => void;
}

/** Rests at its start when it has ended, and takes the room that its parent has left. */
export function VideoPlayer({ uri, startsPaused = false, onLoadFailed }: VideoPlayerProps) {
  const player = useVideoPlayer(uri);
  useEffect(() => {
    if (!startsPaused) player.play();
  }, [player, startsPaused]);
  useEventListener(player, 'playToEnd', () => {
    player.pause();
    player.currentTime = 0;
  });
  useEventListener(player, 'statusChange', ({ status }) => {
    if (status === 'error') onLoadFailed?.();
  });
  return <VideoView player={player} nativeControls contentFit="contain" style={{ flex: 1, width: '100%' }} />;
}
