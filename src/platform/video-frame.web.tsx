import { type VideoFrameProps } from './contracts';
import { withFirstFrame } from './first-frame';

export function VideoFrame({ uri, onLoad, onLoadFailed }: VideoFrameProps) {
  return (
    <video
      src={withFirstFrame(uri)}
      preload="metadata"
      muted
      playsInline
      style={{ position: 'absolute', width: '100%', height: '100%', objectFit: 'cover', pointerEvents: 'none' }}
      onLoadedData={onLoad}
      onError={onLoadFailed}
    />
  );
}
