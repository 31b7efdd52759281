/*
 * Shows the picture at an address in an `img` stretched to the given size, and passes loading and
 * failure on.
 */
import { type PhotoProps } from './contracts';

export function Photo({ uri, width, height, onLoad, onLoadFailed }: PhotoProps) {
  return (
    <img
      src={uri}
      alt=""
      draggable={false}
      style={{ width, height, display: 'block' }}
      onLoad={onLoad}
      onError={onLoadFailed}
    />
  );
}
