import { type ThumbnailProps } from './contracts';

/** The phones' library draws each picture three times until it is there. */
export const Thumbnail = ({ uri, fit = 'cover', onLoad, onLoadFailed }: ThumbnailProps) => (
  <img
    src={uri}
    alt=""
    style={{ position: 'absolute', width: '100%', height: '100%', objectFit: fit, pointerEvents: 'none' }}
    onLoad={onLoad}
    onError={onLoadFailed}
  />
);
