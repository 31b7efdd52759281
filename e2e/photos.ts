/*
 * Makes photos with random content and hands files to the page the way a user would, through the
 * file dialog.
 */
import { type Page } from '@playwright/test';
import sharp from 'sharp';

export interface Upload {
  name: string;
  mimeType: string;
  buffer: Buffer;
}

/** Chooses files in the dialog that `press` opens. */
export async function chooseFiles(page: Page, press: () => Promise<void>, files: Upload[]) {
  // The wait starts before the press, since the event would be missed if the dialog opened first.
  const chooser = page.waitForEvent('filechooser');
  await press();
  await (await chooser).setFiles(files);
}

/** As grainy as a photo of a shop, and like no other one. */
export async function makePhoto(width: number, height: number): Promise<Upload> {
  // Divides the size by the part: a width of 400 gives 10 coarse pixels with 40, and all 400 with
  // 1. Rounding up keeps small sizes from becoming 0.
  const noise = (part: number, sigma: number) =>
    sharp({
      create: {
        width: Math.ceil(width / part),
        height: Math.ceil(height / part),
        channels: 3,
        background: 'white',
        noise: { type: 'gaussian', mean: 128, sigma },
      },
    });
  const shapes = await noise(40, 60).png().toBuffer();
  const grain = await noise(1, 9).png().toBuffer();
  const buffer = await sharp(shapes)
    .resize(width, height, { kernel: 'cubic', fit: 'fill' })
    .composite([{ input: grain, blend: 'soft-light' }])
    .jpeg({ quality: 90 })
    .toBuffer();
  return { name: 'photo.jpg', mimeType: 'image/jpeg', buffer };
}
