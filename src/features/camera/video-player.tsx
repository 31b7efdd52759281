import { useVideoPlayer, VideoView } from 'expo-video';
import { useEffect } from 'react';

/** Plays at once, and takes the room that its parent has left. */
export function VideoPlayer({ uri }: { uri: string }) {
  const player = useVideoPlayer(uri);
  // A browser doesn't start it before it is on the page.
  useEffect(() => player.play(), [player]);
  return <VideoView player={player} nativeControls contentFit="contain" style={{ flex: 1, width: '100%' }} />;
}
