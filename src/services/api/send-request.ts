import { type ServerEnvelope } from './envelope';
import { endWhenSilent } from './silence';

/** Why a request has no success: the status that it got, or what kept it from getting one. */
export type ApiProblem =
  | 'CLIENT_ERROR'
  | 'SERVER_ERROR'
  | 'TIMEOUT_ERROR'
  | 'CONNECTION_ERROR'
  | 'NETWORK_ERROR'
  | 'UNKNOWN_ERROR'
  | 'CANCEL_ERROR';

/** In bytes. `total` is missing when nobody says how many there will be. */
type OnProgress = (progress: { loaded: number; total?: number }) => void;

/** A request before it is sent, with its path as the caller gave it. */
export interface ApiRequest {
  method: 'GET' | 'DELETE' | 'POST' | 'PUT' | 'PATCH';
  url: string;
  params?: object;
  /** A form, or anything that JSON can tell. */
  data?: unknown;
  headers?: Record<string, string>;
  signal?: AbortSignal;
  /** Milliseconds after which the call is given up. */
  timeout?: number;
  /** Milliseconds without a byte of the answer after which it is given up. */
  silence?: number;
  onDownloadProgress?: OnProgress;
  onUploadProgress?: OnProgress;
}

interface Answer<Data> {
  /** Missing without an answer. */
  status?: number;
  /** A text when it isn't the back end that answers. */
  data?: ServerEnvelope<Data> | null;
  config?: ApiRequest;
}

/** What became of a request. A call doesn't fail for an unsuccessful status or a network failure: this says so. */
export type ApiResponse<Data = unknown> = Answer<Data> &
  ({ ok: true; problem: null } | { ok: false; problem: ApiProblem });

/** A list repeats its name with "[]" behind it. What has no value isn't sent. */
function queryOf(params: object = {}): string {
  const pairs = Object.entries(params).flatMap(([name, value]: [string, unknown]) =>
    Array.isArray(value) ? value.map((one: unknown) => [`${name}[]`, one]) : [[name, value]],
  );
  return pairs
    .filter(([, value]) => value !== undefined && value !== null)
    .map((pair) => pair.map((part) => encodeURIComponent(String(part))).join('='))
    .join('&');
}

function addressOf(baseURL: string, { url, params }: ApiRequest): string {
  const address = /^https?:/.test(url) ? url : `${baseURL.replace(/\/$/, '')}/${url.replace(/^\/+/, '')}`;
  const query = queryOf(params);
  return query ? `${address}${address.includes('?') ? '&' : '?'}${query}` : address;
}

function read(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}

function problemOf(status: number): ApiProblem | null {
  if (status >= 200 && status < 300) return null;
  if (status >= 400 && status < 500) return 'CLIENT_ERROR';
  return status >= 500 && status < 600 ? 'SERVER_ERROR' : 'UNKNOWN_ERROR';
}

/** Sends it once. Only this kind of request tells both systems' phones and browsers how much has gone out. */
export function sendRequest<Data>(baseURL: string, config: ApiRequest): Promise<ApiResponse<Data>> {
  const { method, data, headers = {}, signal, timeout = 0, silence, onDownloadProgress, onUploadProgress } = config;
  return new Promise((resolve) => {
    const fail = (problem: ApiProblem) => resolve({ ok: false, problem, config });
    if (signal?.aborted) return fail('CANCEL_ERROR');

    const request = new XMLHttpRequest();
    const giveUp = (problem: ApiProblem) => {
      fail(problem);
      request.abort();
    };
    const cancel = () => giveUp('CANCEL_ERROR');
    const tell =
      (onProgress: OnProgress) =>
      ({ loaded, total, lengthComputable }: ProgressEvent) =>
        onProgress({ loaded, total: lengthComputable ? total : undefined });

    request.open(method, addressOf(baseURL, config));
    request.timeout = timeout;
    const isForm = data instanceof FormData;
    for (const [name, value] of Object.entries(headers)) {
      // The system names the kind of a form itself, with the mark between its parts.
      const isKind = name.toLowerCase() === 'content-type';
      if (!isKind || (data !== undefined && !isForm)) request.setRequestHeader(name, value);
    }
    if (silence) endWhenSilent(request, silence, () => giveUp('TIMEOUT_ERROR'));
    if (onDownloadProgress) request.addEventListener('progress', tell(onDownloadProgress));
    if (onUploadProgress) request.upload.addEventListener('progress', tell(onUploadProgress));
    request.onload = () => {
      const { status, responseText } = request;
      // Firefox calls it loaded when the answer to a PUT is lost.
      if (!status) return fail('NETWORK_ERROR');
      const problem = problemOf(status);
      const answer = { status, data: read(responseText) as ServerEnvelope<Data>, config };
      resolve(problem ? { ...answer, ok: false, problem } : { ...answer, ok: true, problem: null });
    };
    request.onerror = () => fail('NETWORK_ERROR');
    request.ontimeout = () => fail('TIMEOUT_ERROR');
    // The browser gives up by itself when it leaves the page.
    request.onabort = () => fail('TIMEOUT_ERROR');
    request.onloadend = () => signal?.removeEventListener('abort', cancel);
    signal?.addEventListener('abort', cancel);
    request.send(isForm ? data : data === undefined ? null : JSON.stringify(data));
  });
}
