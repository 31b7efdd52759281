import { type Ref, useImperativeHandle, useRef } from 'react';
import Svg, { Path, Rect } from 'react-native-svg';

import { type Stroke } from '@/features/camera/drawing-canvas';
import { drawingPicture } from '@/platform/drawing-picture';

export interface SignaturePictureHandle {
  /** A PNG of the whole paper, also of what can't be seen of it. */
  capture(): Promise<Uint8Array>;
}

interface Props {
  ref: Ref<SignaturePictureHandle>;
  strokes: Stroke[];
  height: number;
}

/** The strokes on white paper, as they are stored. It is as wide as its parent. */
export function SignaturePicture({ ref, strokes, height }: Props) {
  const svg = useRef<Svg>(null);
  useImperativeHandle(ref, () => ({
    capture: async () => {
      if (!svg.current) throw new Error('There is no pad');
      return drawingPicture(svg.current);
    },
  }));
  return (
    <Svg ref={svg} width="100%" height={height} style={{ position: 'absolute', top: 0, left: 0 }}>
      <Rect width="100%" height="100%" fill="white" />
      {strokes.map(({ path, color }, index) => (
        <Path
          key={index}
          d={path}
          stroke={color}
          strokeWidth={5}
          strokeLinecap="round"
          strokeLinejoin="round"
          fill="none"
        />
      ))}
    </Svg>
  );
}
