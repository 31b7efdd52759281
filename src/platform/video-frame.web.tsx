import { type VideoFrameProps } from './contracts';

export function VideoFrame({ uri, onLoad, onLoadFailed }: VideoFrameProps) {
  return (
    <video
      // Some browsers show nothing before the first moment that is asked for.
      src={`${uri.replace(/#.*/, '')}#t=0.001`}
      preload="metadata"
      muted
      playsInline
      style={{ position: 'absolute', width: '100%', height: '100%', objectFit: 'cover', pointerEvents: 'none' }}
      onLoadedData={onLoad}
      onError={onLoadFailed}
    />
  );
}
