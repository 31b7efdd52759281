type Line = { text: string; left: number; top: number };

/** The lines of a text as the browser broke them. */
export function linesOf(text: Text): Line[] {
  const lines: Line[] = [];
  const range = document.createRange();
  let end = 0;
  for (const sign of text.data) {
    range.setStart(text, end);
    end += sign.length;
    range.setEnd(text, end);
    // A line break has no width. Nor has the end of the line before, which WebKit names first.
    const place = [...range.getClientRects()].find(({ width }) => width > 0);
    const line = lines.at(-1);
    if (!place) continue;
    if (line && Math.abs(line.top - place.top) < 1) line.text += sign;
    else lines.push({ text: sign, left: place.left, top: place.top });
  }
  return lines;
}

function drawText(context: CanvasRenderingContext2D, text: Text, scale: number) {
  const style = getComputedStyle(text.parentElement!);
  context.save();
  context.font = `${style.fontWeight} ${style.fontSize} ${style.fontFamily}`;
  context.fillStyle = style.color;
  if (style.textShadow !== 'none') Object.assign(context, { shadowColor: 'black', shadowBlur: 2 * scale });
  const { fontBoundingBoxAscent: ascent } = context.measureText('');
  linesOf(text).forEach((line) => context.fillText(line.text, line.left, line.top + ascent));
  context.restore();
}

async function toImage(drawing: SVGElement, { width, height }: DOMRect) {
  const copy = drawing.cloneNode(true) as SVGElement;
  copy.setAttribute('width', String(width));
  copy.setAttribute('height', String(height));
  const image = new Image();
  image.src = `data:image/svg+xml,${encodeURIComponent(new XMLSerializer().serializeToString(copy))}`;
  await image.decode();
  return image;
}

/**
 * Draws the pictures, drawings and texts of a view, each as sharp as the height in pixels allows. Frames and backgrounds
 * are left out.
 */
export async function drawView(view: HTMLElement, height: number): Promise<HTMLCanvasElement> {
  const frame = view.getBoundingClientRect();
  const scale = height / frame.height;
  const canvas = document.createElement('canvas');
  canvas.width = Math.round(frame.width * scale);
  canvas.height = height;
  const context = canvas.getContext('2d')!;
  context.fillStyle = 'white';
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.scale(scale, scale);
  context.translate(-frame.left, -frame.top);

  const nodes = document.createTreeWalker(view, NodeFilter.SHOW_ELEMENT | NodeFilter.SHOW_TEXT);
  for (let node = nodes.nextNode(); node; node = nodes.nextNode()) {
    if (node instanceof Text) {
      drawText(context, node, scale);
    } else if (node instanceof HTMLImageElement || node instanceof SVGSVGElement) {
      const place = node.getBoundingClientRect();
      const image = node instanceof SVGSVGElement ? await toImage(node, place) : node;
      context.drawImage(image, place.left, place.top, place.width, place.height);
    }
  }
  return canvas;
}
