import { tabTurn } from '@/platform/tab-turn';

import { type ApiRequest, type ApiResponse, sendRequest } from './send-request';

export { type ApiProblem, type ApiRequest, type ApiResponse } from './send-request';

/** Headers, an abort signal, a progress callback, the milliseconds after which the call is given up. */
export type CallOptions = Pick<
  ApiRequest,
  'headers' | 'signal' | 'timeout' | 'silence' | 'onDownloadProgress' | 'onUploadProgress'
>;

/** Milliseconds. Somebody waits for what is read, and can ask again. */
const LONGEST_SILENCE = 30_000;

type RequestStep = (request: ApiRequest) => Promise<void>;
type ResponseStep = (response: ApiResponse) => Promise<void>;

/** Calls one back end. Steps may hold or change a request before it is sent, and a result before the caller gets it. */
export class HttpClient {
  private readonly headers: Record<string, string> = {
    Accept: 'application/json',
    'Content-Type': 'application/json',
  };
  private readonly requestSteps: RequestStep[] = [() => tabTurn.confirm()];
  private readonly responseSteps: ResponseStep[] = [];

  constructor(private readonly baseURL: string) {}

  get<Data>(url: string, params?: object, options?: CallOptions) {
    // Whoever sees the progress of a download decides for themselves.
    const silence = options?.onDownloadProgress ? undefined : LONGEST_SILENCE;
    return this.send<Data>({ silence, ...options, method: 'GET', url, params });
  }

  delete<Data>(url: string, params?: object, options?: CallOptions) {
    return this.send<Data>({ ...options, method: 'DELETE', url, params });
  }

  post<Data>(url: string, data?: unknown, options?: CallOptions) {
    return this.send<Data>({ ...options, method: 'POST', url, data });
  }

  put<Data>(url: string, data?: unknown, options?: CallOptions) {
    return this.send<Data>({ ...options, method: 'PUT', url, data });
  }

  patch<Data>(url: string, data?: unknown, options?: CallOptions) {
    return this.send<Data>({ ...options, method: 'PATCH', url, data });
  }

  /** Sends a complete request, such as the `config` of a result. */
  async send<Data>(request: ApiRequest): Promise<ApiResponse<Data>> {
    const sent = { ...request, headers: { ...this.headers, ...request.headers } };
    for (const step of this.requestSteps) await step(sent);
    const response = await sendRequest<Data>(this.baseURL, sent);
    for (const step of this.responseSteps) await step(response);
    return response;
  }

  /** What the step throws becomes the failure of the call, and nothing is sent. */
  addRequestStep(step: RequestStep) {
    this.requestSteps.push(step);
  }

  /** Steps run in the order in which they were added. What one throws becomes the failure of the call. */
  addResponseStep(step: ResponseStep) {
    this.responseSteps.push(step);
  }

  /** Goes with every later request. */
  setHeader(name: string, value: string) {
    this.headers[name] = value;
  }

  removeHeader(name: string) {
    delete this.headers[name];
  }
}
