import { type useKitFonts as onPhones } from './use-kit-fonts';

/** The signs in each of a face's files. Few texts need another than the first, which is a tenth of the whole face. */
const signsIn = {
  latin:
    'U+0000-00FF, U+0131, U+0152-0153, U+02BB-02BC, U+02C6, U+02DA, U+02DC, U+0304, U+0308, U+0329, U+2000-206F, ' +
    'U+20AC, U+2122, U+2191, U+2193, U+2212, U+2215, U+FEFF, U+FFFD',
  'latin-ext':
    'U+0100-02BA, U+02BD-02C5, U+02C7-02CC, U+02CE-02D7, U+02DD-02FF, U+0304, U+0308, U+0329, U+1D00-1DBF, ' +
    'U+1E00-1E9F, U+1EF2-1EFF, U+2020, U+20A0-20AB, U+20AD-20C0, U+2113, U+2C60-2C7F, U+A720-A7FF',
  devanagari:
    'U+0900-097F, U+1CD0-1CF9, U+200C-200D, U+20A8, U+20B9, U+20F0, U+25CC, U+A830-A839, U+A8E0-A8FF, U+11B00-11B09',
  // Signs of the ranges that an answer must be in, among others. The package leaves them out.
  signs:
    'U+02D8-02D9, U+02DB, U+03C0, U+1EBC-1EBD, U+2021, U+2030, U+2126, U+212E, U+2202, U+2206, U+220F, U+2211, ' +
    'U+2219-221A, U+221E, U+222B, U+2248, U+2260, U+2264-2265, U+25CA',
};

/**
 * The same faces as on phones, out of the npm package @fontsource/poppins; the signs are cut from the phones' own files.
 * The bundler gives their addresses.
 */
const files = require.context('../../assets/poppins', false, /\.woff2$/);
for (const name of files.keys()) {
  const [, signs, weight, style] = /poppins-(.+)-(\d+)-(\w+)\.woff2/.exec(name)!;
  const unicodeRange = signsIn[signs as keyof typeof signsIn];
  const face = new FontFace('Poppins', `url("${files(name)}")`, { weight, style, unicodeRange, display: 'swap' });
  document.fonts.add(face);
  // What every page needs is there before its first text, which would else be laid out twice.
  if (/-latin-[46]00-normal/.test(name)) void face.load().catch(() => undefined);
}

/** A browser fetches a file when a text first needs it, and shows the text in the system's font until then. */
export const useKitFonts: typeof onPhones = () => ({ isReady: true, error: undefined });
