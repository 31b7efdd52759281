import { type VideoPlayerProps } from './video-player';

/** Asked to play by a script, a browser throws when the person closes it at once, or opens the page by its address. */
export const VideoPlayer = ({ uri, onLoadFailed }: VideoPlayerProps) => (
  <video
    src={uri}
    controls
    autoPlay
    style={{ flex: 1, minHeight: 0, width: '100%', objectFit: 'contain' }}
    onEnded={({ currentTarget }) => (currentTarget.currentTime = 0)}
    onError={onLoadFailed}
  />
);
