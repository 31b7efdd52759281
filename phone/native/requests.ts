import { type Answer } from '../device/network';
import { device } from './device';
import { toBase64, toBytes, toText } from './engine';
import { ignored, later, own } from './native-code';
import { emit, isAndroid, provide } from './react-native';

const { network, files, tasks, Buffer } = device;

/** What the native side holds of a blob. */
interface Blob {
  blobId: string;
  offset?: number;
  size: number;
  type?: string;
}
const blobs = new Map<string, Uint8Array>();
const readBlob = ({ blobId, offset = 0, size }: Blob) =>
  blobs.get(blobId)?.subarray(offset, offset + size) ?? new Uint8Array();
function keepBlob(bytes: Uint8Array, blobId = `blob-${blobs.size + 1}`): Blob {
  blobs.set(blobId, bytes);
  return { blobId, offset: 0, size: bytes.length };
}

interface FormPart {
  headers: Record<string, string> | [string, string][];
  string?: string;
  uri?: string;
}
/** One of these. */
interface Content {
  string?: string;
  base64?: string;
  blob?: Blob;
  uri?: string;
  formData?: FormPart[];
}

function encodeForm(parts: FormPart[], boundary: string) {
  const pieces = parts.flatMap(({ headers, string, uri = '' }) => {
    const pairs = Array.isArray(headers) ? headers : Object.entries(headers);
    const lines = pairs.map(([name, value]) => `${name}: ${value}\r\n`);
    const content = string === undefined ? files.read(uri) : Buffer.from(string);
    return [Buffer.from(`--${boundary}\r\n${lines.join('')}\r\n`), content, Buffer.from('\r\n')];
  });
  return Buffer.concat([...pieces, Buffer.from(`--${boundary}--\r\n`)]);
}

function encode({ string, base64, blob, uri, formData }: Content, headers: Record<string, string>) {
  if (string !== undefined) return Buffer.from(string);
  if (base64 !== undefined) return Buffer.from(base64, 'base64');
  if (blob) return Buffer.from(readBlob(blob));
  if (uri) return files.read(uri);
  if (!formData) return undefined;
  const boundary = 'between-the-parts-of-a-form';
  headers['content-type'] = `multipart/form-data; boundary=${boundary}`;
  return encodeForm(formData, boundary);
}

interface Query {
  method: string;
  url: string;
  headers: Record<string, string>;
  data?: Content;
  responseType: string;
  incrementalUpdates: boolean;
  timeout: number;
}

/** The number of each request for the app, with that of the network. */
const running = new Map<number, number>();

function send(id: number, { method, url, headers, data = {}, responseType, incrementalUpdates, timeout }: Query) {
  const sent = Object.fromEntries(Object.entries(headers).map(([name, value]) => [name.toLowerCase(), value]));
  const body = encode(data, sent);
  function answer({ status, headers: received, body: content }: Omit<Answer, 'url'>) {
    const bytes = toBytes(content);
    if (body) emit('didSendNetworkData', [id, body.length, body.length]);
    emit('didReceiveNetworkResponse', [id, status, own(received), url]);
    const text = responseType === 'base64' ? toBase64(bytes) : toText(bytes);
    // Who follows the progress of a text gets it in pieces, and not once more at the end.
    if (incrementalUpdates && responseType === 'text') {
      if (text) emit('didReceiveNetworkIncrementalData', [id, text, bytes.length, bytes.length]);
    } else emit('didReceiveNetworkData', [id, responseType === 'blob' ? { ...keepBlob(bytes), type: '' } : text]);
    emit('didCompleteNetworkResponse', [id, null]);
  }
  const failure = (message: string) => emit('didCompleteNetworkResponse', [id, message, message === 'timeout']);
  // Both systems also read the phone's files this way (BlobModule.kt, RCTFileRequestHandler.mm).
  if (url.startsWith('file:')) {
    tasks.soon(() =>
      files.isFile(url) ? answer({ status: 200, headers: {}, body: files.read(url) }) : failure(`No file ${url}`),
    );
    return;
  }
  running.set(id, network.send({ method, url, headers: sent, body, timeout }, { answer, failure }));
}

let count = 0;
/** RCTNetworking.android.js and RCTNetworking.ios.js tell how each system is asked. */
const sendRequest = isAndroid
  ? (
      method: string,
      url: string,
      id: number,
      headers: [string, string][],
      data: Content,
      responseType: string,
      incrementalUpdates: boolean,
      timeout: number,
    ) =>
      send(id, { method, url, headers: Object.fromEntries(headers), data, responseType, incrementalUpdates, timeout })
  : (query: Query, tellId: (id: number) => void) => {
      const id = ++count;
      tellId(id);
      send(id, query);
    };

const lines = new Map<number, ReturnType<typeof network.connect>>();

Object.assign(globalThis, { __blobCollectorProvider: (id: string) => ({ id }) });
provide({
  Networking: {
    sendRequest,
    abortRequest: (id: number) => network.stop(running.get(id) ?? 0),
  },
  WebSocketModule: {
    connect(url: string, protocols: string[] | null, options: object, id: number) {
      const line = network.connect(url, [...(protocols ?? [])], {
        open: (protocol) => emit('websocketOpen', own({ id, protocol })),
        message: (data) => emit('websocketMessage', own({ id, type: 'text', data })),
        close: (code, reason) => emit('websocketClosed', own({ id, code, reason })),
        failure: (message) => emit('websocketFailed', own({ id, message })),
      });
      lines.set(id, line);
    },
    send: (message: string, id: number) => lines.get(id)?.send(message),
    close: (code: number, reason: string, id: number) => lines.get(id)?.close(code, reason),
  },
  BlobModule: {
    getConstants: () => ({ BLOB_URI_SCHEME: isAndroid ? 'content' : 'blob', BLOB_URI_HOST: null }),
    createFromParts(parts: { type: string; data: string | Blob }[], id: string) {
      const contents = parts.map(({ data }) => (typeof data === 'string' ? Buffer.from(data) : readBlob(data)));
      keepBlob(toBytes(Buffer.concat(contents)), id);
    },
    release: (id: string) => void blobs.delete(id),
    ...ignored('addNetworkingHandler'),
  },
  FileReaderModule: {
    readAsText: later((blob: Blob) => toText(readBlob(blob))),
    readAsDataURL: later((blob: Blob) => `data:${blob.type};base64,${toBase64(readBlob(blob))}`),
  },
});
