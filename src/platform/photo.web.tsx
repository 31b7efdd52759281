import { type PhotoProps } from './contracts';

export function Photo({ uri, width, height }: PhotoProps) {
  return <img src={uri} alt="" draggable={false} style={{ width, height, display: 'block' }} />;
}
