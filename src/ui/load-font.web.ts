import { type FontFile } from './font-files';

/** Registers the face under its family, so that the browser picks it by weight and style. */
export async function loadFont(name: string, { weight, style, file }: FontFile) {
  const face = new FontFace('Poppins', `url("${file}")`, { weight, style, display: 'swap' });
  document.fonts.add(face);
  try {
    await face.load();
  } catch (cause) {
    throw new Error(`The font ${name} can't be loaded`, { cause });
  }
}
