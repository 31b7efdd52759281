import type Svg from 'react-native-svg';

/** A PNG of a drawing, as large as it is on the screen. */
export const drawingPicture = (drawing: Svg): Promise<Uint8Array> =>
  new Promise((resolve) => {
    drawing.toDataURL((base64) => resolve(Uint8Array.from(atob(base64), (sign) => sign.charCodeAt(0))));
  });
