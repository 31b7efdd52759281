/*
 * Scales pictures, stores them as JPEG files and puts finished ones into the phone's gallery.
 * Resizing and capturing share one path, `saveScaled`, and differ in the function that turns the
 * decoded size into a factor. A capture first makes a temporary file, which that path then reads.
 */
import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import { requestPermissionsAsync, saveToLibraryAsync } from 'expo-media-library/legacy';
import { captureRef, releaseCapture } from 'react-native-view-shot';

import { type Pictures } from './contracts';
import { PickError } from './pick-error';

/** Pictures in memory take four bytes a pixel: each goes as soon as it has been used. */
async function saveScaled(uri: string, fit: (size: { width: number; height: number }) => number): Promise<string> {
  const original = await ImageManipulator.manipulate(uri)
    .renderAsync()
    .catch((cause: unknown) => {
      throw new PickError(String(cause), { cause });
    });
  const scale = fit(original);
  const size = { width: Math.round(original.width * scale), height: Math.round(original.height * scale) };
  const scaled = await ImageManipulator.manipulate(original).resize(size).renderAsync();
  original.release();
  try {
    return (await scaled.saveAsync({ compress: 0.8, format: SaveFormat.JPEG })).uri;
  } finally {
    scaled.release();
  }
}

export const pictures: Pictures = {
  // The smallest factor wins, so the whole picture fits: 4000 by 3000 in a box of 1000 by 1000
  // gives 0.25, thus 1000 by 750.
  resize: (uri, box, mostGrowth = Infinity) =>
    saveScaled(uri, ({ width, height }) => Math.min(box.width / width, box.height / height, mostGrowth)),
  async capture(view, height) {
    const shot = await captureRef(view, { format: 'jpg', quality: 0.95, result: 'tmpfile' });
    // Without this `await`, the temporary file would be released while it is still being read.
    try {
      return await saveScaled(shot, (size) => height / size.height);
    } finally {
      releaseCapture(shot);
    }
  },
  async saveToGallery(uri) {
    // Asks only for leave to add pictures. When refused, the call still resolves, with nothing
    // saved.
    const { granted } = await requestPermissionsAsync(true);
    if (granted) await saveToLibraryAsync(uri);
  },
};
