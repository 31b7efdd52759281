import { fontFiles } from './font-files';
import { type useKitFonts as onPhones } from './use-kit-fonts';

for (const { weight, style, file } of Object.values(fontFiles)) {
  document.fonts.add(new FontFace('Poppins', `url("${file}")`, { weight, style, display: 'swap' }));
}

/** A browser fetches a face when a text first needs it, and shows the text in the system's font until then. */
export const useKitFonts: typeof onPhones = () => ({ isReady: true, error: undefined });
