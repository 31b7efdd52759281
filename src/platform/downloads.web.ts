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

async function fetchContent(request: DownloadRequest): Promise<Blob> {
  const { onProgress } = request;
  const response = await fetchAnswer(request);
  const total = Number(response.headers.get('content-length')) || undefined;
  if (!response.body || !onProgress) return response.blob();
  return new Response(counted(response.body, (received) => onProgress(received, total))).blob();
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
