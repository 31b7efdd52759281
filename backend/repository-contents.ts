import { type Backend } from './backend';
import { type RepositoryEntry } from './data/repository-entries';
import { drawSample } from './draw-samples';

/** One empty page, as long as asked: what fills it up stands in a comment. */
function makePDF(size: number): Buffer {
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]>>',
  ];
  const build = (filler: number) => {
    let text = `%PDF-1.4\n%${' '.repeat(filler)}\n`;
    const places = objects.map((object, index) => {
      const place = String(text.length).padStart(10, '0');
      text += `${index + 1} 0 obj${object}endobj\n`;
      return `${place} 00000 n \n`;
    });
    const start = String(text.length).padStart(10, '0');
    return `${text}xref\n0 4\n0000000000 65535 f \n${places.join('')}trailer<</Size 4/Root 1 0 R>>\nstartxref\n${start}\n%%EOF`;
  };
  return Buffer.from(build(Math.max(0, size - build(0).length)));
}

async function makeContent({ entityID, mimeType, size }: RepositoryEntry): Promise<Buffer> {
  const number = Number(entityID.split('-').at(-1));
  if (mimeType === 'application/pdf') return makePDF(size);
  if (/^(image|video)\//.test(mimeType)) return drawSample({ number, isVideo: mimeType.startsWith('video/') }, size);
  return Buffer.alloc(size, 'A line of a sample file\n');
}

/** The key of a file's content. Samples are made now, if nobody asked for them before. */
export async function findContent({ files }: Backend, entry: RepositoryEntry): Promise<string> {
  if (entry.entityID.startsWith('sample-file-')) await files.make(entry.key, () => makeContent(entry));
  return entry.key;
}
