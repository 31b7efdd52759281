import { type DrawingPicture } from './contracts';

export const drawingPicture: DrawingPicture = (drawing) =>
  new Promise((resolve) => {
    drawing.toDataURL((base64) => resolve(Uint8Array.from(atob(base64), (sign) => sign.charCodeAt(0))));
  });
