import { type DrawingPicture } from './contracts';
import { toImage } from './draw-view.web';

export const drawingPicture: DrawingPicture = async (drawing) => {
  const element = drawing as unknown as SVGSVGElement;
  const place = element.getBoundingClientRect();
  const canvas = document.createElement('canvas');
  canvas.width = place.width;
  canvas.height = place.height;
  canvas.getContext('2d')!.drawImage(await toImage(element, place), 0, 0);
  const content = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve));
  if (!content) throw new Error('The drawing is too large for a picture');
  return new Uint8Array(await content.arrayBuffer());
};
