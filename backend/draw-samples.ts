import sharp from 'sharp';

import { type readSamplePath, sampleSize } from './data/sample-pictures';

type Drawing = NonNullable<ReturnType<typeof readSamplePath>>;

const width = 1200;
const height = 900;

/** A shelf of a shop. The same number gives the same shelf; `moment`, from 0 to 1, moves a customer along it. */
function shelf(number: number, moment?: number): Buffer {
  let state = number * 7919 + 17;
  const draw = (from: number, to: number) => {
    state = (Math.imul(state, 1_103_515_245) + 12_345) & 0x7fffffff;
    return from + Math.floor(((state >> 8) / 0x800000) * (to - from));
  };
  const hue = (number * 47) % 360;
  const goods = [300, 560, 820].flatMap((floor) => {
    const boxes: string[] = [];
    for (let x = 50; x < width - 150;) {
      const [w, h] = [draw(50, 130), draw(70, 190)];
      const colour = `hsl(${hue + draw(-50, 50)} ${draw(35, 75)}% ${draw(35, 70)}%)`;
      boxes.push(`<rect x="${x}" y="${floor - h}" width="${w}" height="${h}" rx="6" fill="${colour}"/>`);
      x += w + draw(6, 40);
    }
    return [...boxes, `<path fill="#6b4f3a" d="M20 ${floor}h${width - 40}v18H20z"/>`];
  });
  const customer =
    moment === undefined
      ? ''
      : `<g transform="translate(${100 + moment * 1000} 0)" fill="#22303c"><circle cy="480" r="60"/><path d="M-80 900v-250q0-90 80-90t80 90v250z"/></g>`;
  return Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}"><path fill="hsl(${hue} 25% 90%)" d="M0 0h${width}v${height}H0z"/>${goods.join('')}${customer}</svg>`,
  );
}

const withMoment = ({ number, isVideo }: Drawing) => shelf(number, isVideo ? 0.5 : undefined);

/** As a thumbnail shows it: drawn small, because lists ask for hundreds. */
export const drawThumbnail = (drawing: Drawing, edge: number, quality: number): Promise<Buffer> =>
  sharp(withMoment(drawing), { density: Math.max(1, Math.min(72, (72 * edge) / height)) })
    .resize({ width: edge, height: edge, fit: 'outside' })
    .webp({ quality })
    .toBuffer();

/** In bytes, the size is at least that of other samples. */
export async function drawSample(drawing: Drawing, size = sampleSize(drawing)): Promise<Buffer> {
  if (drawing.isVideo) return drawVideo(drawing.number, size);
  const picture = await sharp(withMoment(drawing)).jpeg({ quality: 80 }).toBuffer();
  // What follows the picture's end is ignored.
  return Buffer.concat([picture, Buffer.alloc(size - picture.length)]);
}

const frames = 25;
const millisecondsPerFrame = 120;

/** A WebP picture holds just what a whole frame of a WebM video does. */
async function drawFrame(number: number, moment: number): Promise<Buffer> {
  const webp = await sharp(shelf(number, moment)).resize(480, 360).flatten().webp({ quality: 60 }).toBuffer();
  const start = webp.indexOf('VP8 ');
  return webp.subarray(start + 8, start + 8 + webp.readUInt32LE(start + 4));
}

/** An element of a WebM file: its id, the length of its content in eight bytes, the content. */
function element(id: string, ...content: (Buffer | number | string)[]): Buffer {
  const body = Buffer.concat(
    content.map((part) => {
      if (typeof part !== 'number') return Buffer.from(part as string);
      const bytes = Buffer.alloc(4);
      bytes.writeUInt32BE(part);
      return bytes;
    }),
  );
  const length = Buffer.alloc(8);
  length.writeBigUInt64BE(BigInt(body.length) | (1n << 56n));
  return Buffer.concat([Buffer.from(id, 'hex'), length, body]);
}

async function drawVideo(number: number, size: number): Promise<Buffer> {
  const pictures = await Promise.all(Array.from({ length: frames }, (_, index) => drawFrame(number, index / frames)));
  const duration = Buffer.alloc(8);
  duration.writeDoubleBE(frames * millisecondsPerFrame);

  const head = element('1a45dfa3', element('4282', 'webm'), element('4287', 2), element('4285', 2));
  // The unit of time is a millisecond.
  const info = element(
    '1549a966',
    element('2ad7b1', 1_000_000),
    element('4489', duration),
    element('4d80', 'Tavelo'),
    element('5741', 'Tavelo'),
  );
  const picture = element('e0', element('b0', 480), element('ba', 360));
  const tracks = element(
    '1654ae6b',
    element('ae', element('d7', 1), element('73c5', 1), element('83', 1), element('86', 'V_VP8'), picture),
  );
  const blocks = pictures.map((frame, index) => {
    // Track 1, the time, and that players may begin here.
    const start = Buffer.from([0x81, 0, 0, 0x80]);
    start.writeInt16BE(index * millisecondsPerFrame, 1);
    return element('a3', start, frame);
  });
  const cluster = element('1f43b675', element('e7', 0), ...blocks);
  const cuesTo = (place: number) =>
    element('1c53bb6b', element('bb', element('b3', 0), element('b7', element('f7', 1), element('f1', place))));
  const cues = cuesTo(info.length + tracks.length + cuesTo(0).length);

  const emptyElement = element('ec').length;
  const used = head.length + element('18538067').length + info.length + tracks.length + cues.length + cluster.length;
  const filler = element('ec', Buffer.alloc(size - used - emptyElement));
  return Buffer.concat([head, element('18538067', info, tracks, cues, cluster, filler)]);
}
