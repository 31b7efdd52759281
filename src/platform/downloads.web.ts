import { type DownloadRequest, type Downloads } from './contracts';
import { failingAs } from './download-error';
import { fetchAnswer } from './fetch-answer.web';

/** Counts what comes. The browser keeps the content itself, outside the page's memory. */
function counted(content: ReadableStream<Uint8Array>, onPiece: (received: number) => void) {
  let received = 0;
  return content.pipeThrough(
    new TransformStream<Uint8Array, Uint8Array>({
      transform(piece, output) {
        received += piece.length;
        onPiece(received);
        output.enqueue(piece);
      },
    }),
  );
}

/** Milliseconds without a sign of the server. On a bad line a browser would wait for ever. */
const LONGEST_SILENCE = 60_000;

async function fetchContent(request: DownloadRequest): Promise<Blob> {
  const end = new AbortController();
  request.signal?.addEventListener('abort', () => end.abort());
  let timer: ReturnType<typeof setTimeout> | undefined;
  const waitOn = () => {
    clearTimeout(timer);
    timer = setTimeout(() => end.abort(), LONGEST_SILENCE);
  };
  waitOn();
  try {
    const response = await fetchAnswer({ ...request, signal: end.signal });
    const total = Number(response.headers.get('content-length')) || undefined;
    const follow = (received: number) => {
      waitOn();
      request.onProgress?.(received, total);
    };
    return await (response.body ? new Response(counted(response.body, follow)) : response).blob();
  } finally {
    clearTimeout(timer);
  }
}

export const downloads: Downloads = {
  async save(request) {
    const content = await failingAs('network', () => fetchContent(request));
    const address = URL.createObjectURL(content);
    const link = Object.assign(document.createElement('a'), { href: address, download: request.name });
    link.click();
    // The browser begins to read it after the press.
    setTimeout(() => URL.revokeObjectURL(address), 60_000);
  },
};
