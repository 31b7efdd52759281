import { readdirSync, readFileSync } from 'node:fs';
import path from 'node:path';

import { root } from '../../scripts/processes';

type Widths = Map<string, number>;

/** How wide each letter of a TrueType font is, as a part of the font's size. */
function readWidths(font: Buffer): Widths {
  const tables: Record<string, number> = {};
  for (let number = 0; number < font.readUInt16BE(4); number++) {
    const entry = 12 + number * 16;
    tables[font.toString('latin1', entry, entry + 4)] = font.readUInt32BE(entry + 8);
  }
  const { head = 0, hhea = 0, hmtx = 0, cmap = 0 } = tables;
  const unitsPerEm = font.readUInt16BE(head + 18);
  const widthCount = font.readUInt16BE(hhea + 34);
  const widthOf = (glyph: number) => font.readUInt16BE(hmtx + Math.min(glyph, widthCount - 1) * 4) / unitsPerEm;

  const widths: Widths = new Map();
  for (let number = 0; number < font.readUInt16BE(cmap + 2); number++) {
    const map = cmap + font.readUInt32BE(cmap + 8 + number * 8);
    if (font.readUInt16BE(map) !== 4) continue;
    // Format 4: ranges of letters, each with a distance to its glyphs, or with a list of them.
    const size = font.readUInt16BE(map + 6);
    for (let range = 0; range < size; range += 2) {
      const last = font.readUInt16BE(map + 14 + range);
      const first = font.readUInt16BE(map + 16 + size + range);
      const distance = font.readUInt16BE(map + 16 + 2 * size + range);
      const listAt = map + 16 + 3 * size + range;
      const list = font.readUInt16BE(listAt);
      for (let letter = first; letter <= last && letter !== 0xffff; letter++) {
        const listed = list && font.readUInt16BE(listAt + list + 2 * (letter - first));
        const glyph = list && !listed ? 0 : ((listed || letter) + distance) & 0xffff;
        widths.set(String.fromCharCode(letter), widthOf(glyph));
      }
    }
  }
  return widths;
}

const folder = path.join(root, 'node_modules/@expo-google-fonts');
const plain = (name: string) =>
  name
    .toLowerCase()
    .replace(/\.ttf$/, '')
    .replace(/[^a-z0-9]/g, '');

/** The fonts that the app loads, read from the packages: without them texts would wrap elsewhere than on a phone. */
export function createFonts() {
  const known = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((file) => file.endsWith('.ttf'));
  const loaded = new Map<string, { data: Buffer; widths: Widths }>();

  return {
    loaded,
    /** Android names a font in the app by its resource, iOS by its path. Both end with the words of the path here. */
    load(name: string, uri: string) {
      const file = known.find((candidate) => plain(uri).endsWith(plain(candidate)));
      if (!file) throw new Error(`There is no font ${uri}`);
      const data = readFileSync(path.join(folder, file));
      loaded.set(name, { data, widths: readWidths(data) });
    },
    widthOf(text: string, name = '') {
      const widths = (loaded.get(name) ?? [...loaded.values()][0])?.widths;
      return [...text].reduce((sum, letter) => sum + (widths?.get(letter) ?? 1), 0);
    },
  };
}

export type Fonts = ReturnType<typeof createFonts>;
