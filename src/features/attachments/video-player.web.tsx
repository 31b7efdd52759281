import { withFirstFrame } from '@/platform/first-frame';

import { type VideoPlayerProps } from './video-player';

/** Asked to play by a script, a browser throws when the person closes it at once, or opens the page by its address. */
export const VideoPlayer = ({ uri, startsPaused = false, onLoadFailed }: VideoPlayerProps) => (
  <video
    src={startsPaused ? withFirstFrame(uri) : uri}
    controls
    autoPlay={!startsPaused}
    style={{ flex: 1, minHeight: 0, width: '100%', objectFit: 'contain' }}
    onEnded={({ currentTarget }) => (currentTarget.currentTime = 0)}
    onError={onLoadFailed}
  />
);
