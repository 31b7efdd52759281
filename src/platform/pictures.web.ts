/*
 * Scales pictures on a canvas and returns temporary addresses of the JPEGs made from it. Resizing
 * draws a decoded bitmap, capturing takes the canvas that `drawView` makes of a view, and both end
 * in `toJpeg`. Saving to a gallery does nothing here.
 */
import { type Pictures } from './contracts';
import { drawView } from './draw-view.web';
import { PickError } from './pick-error';
import { temporaryAddress } from './temporary-address.web';

const QUALITY = 0.8;

/**
 * `toBlob` reports a failure by passing null, which becomes a rejection here.
 */
const toJpeg = (canvas: HTMLCanvasElement) =>
  new Promise<string>((resolve, reject) =>
    canvas.toBlob(
      (content) =>
        content ? resolve(temporaryAddress(content, 'picture.jpg')) : reject(new Error('The picture is too large')),
      'image/jpeg',
      QUALITY,
    ),
  );

export const pictures: Pictures = {
  async resize(uri, box, mostGrowth = Infinity) {
    // Unlike an element of the page, this is decoded beside it.
    const original = await createImageBitmap(await (await fetch(uri)).blob()).catch((cause: unknown) => {
      throw new PickError(String(cause), { cause });
    });
    // A picture of 200 by 100 would grow fourfold in a box of 800 by 800; a `mostGrowth` of 1
    // keeps its size.
    const scale = Math.min(box.width / original.width, box.height / original.height, mostGrowth);
    const canvas = document.createElement('canvas');
    // The size is set first, because setting it clears the canvas and resets its context.
    canvas.width = Math.round(original.width * scale);
    canvas.height = Math.round(original.height * scale);
    const context = canvas.getContext('2d')!;
    context.imageSmoothingQuality = 'high';
    // A JPEG has no transparent places; they would come out black.
    context.fillStyle = 'white';
    context.fillRect(0, 0, canvas.width, canvas.height);
    context.drawImage(original, 0, 0, canvas.width, canvas.height);
    original.close();
    return toJpeg(canvas);
  },
  capture: async (view, height) => toJpeg(await drawView(view as unknown as HTMLElement, height)),
  async saveToGallery() {},
};
