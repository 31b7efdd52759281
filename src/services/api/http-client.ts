import { type ApisauceInstance, type ApiResponse as Reply, create, type PROBLEM_CODE } from 'apisauce';

import { tabTurn } from '@/platform/tab-turn';

import { type ServerEnvelope } from './envelope';

export type ApiProblem = PROBLEM_CODE;

/** What became of a request. A call doesn't fail for an unsuccessful status or a network failure: this says so. */
export type ApiResponse<Data = unknown> = Reply<ServerEnvelope<Data>>;

/** A request before it is sent, with its path as the caller gave it. */
export type ApiRequest = Parameters<ApisauceInstance['any']>[0];

/** Headers, an abort signal, a progress callback, the milliseconds after which the call is given up. */
export type CallOptions = Pick<
  ApiRequest,
  'headers' | 'signal' | 'timeout' | 'onDownloadProgress' | 'onUploadProgress'
>;

type RequestStep = (request: ApiRequest) => Promise<void>;
type ResponseStep = (response: ApiResponse) => Promise<void>;

/** Calls one back end. Steps may hold or change a request before it is sent, and a result before the caller gets it. */
export class HttpClient {
  private created: ApisauceInstance | undefined;
  private readonly requestSteps: RequestStep[] = [() => tabTurn.confirm()];
  private readonly responseSteps: ResponseStep[] = [];

  constructor(private readonly baseURL: string) {}

  /** Made when it is first used: the library behind it is large, and the sign-in shows without it. */
  private get http() {
    if (!this.created) {
      this.created = create({ baseURL: this.baseURL });
      this.created.addAsyncRequestTransform(async (request) => {
        for (const step of this.requestSteps) await step(request);
      });
    }
    return this.created;
  }

  get<Data>(path: string, query?: object, options?: CallOptions) {
    return this.finish<Data>(this.http.get(path, query, options));
  }

  delete<Data>(path: string, query?: object, options?: CallOptions) {
    return this.finish<Data>(this.http.delete(path, query, options));
  }

  post<Data>(path: string, body?: unknown, options?: CallOptions) {
    return this.finish<Data>(this.http.post(path, body, options));
  }

  put<Data>(path: string, body?: unknown, options?: CallOptions) {
    return this.finish<Data>(this.http.put(path, body, options));
  }

  patch<Data>(path: string, body?: unknown, options?: CallOptions) {
    return this.finish<Data>(this.http.patch(path, body, options));
  }

  /** Sends a complete request, such as the `config` of a result. */
  send<Data>(request: ApiRequest) {
    return this.finish<Data>(this.http.any(request));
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
    this.http.setHeader(name, value);
  }

  removeHeader(name: string) {
    this.created?.deleteHeader(name);
  }

  /** The library's own response steps don't do: it takes what they throw for another result, and runs them on that. */
  private async finish<Data>(call: Promise<ApiResponse<Data>>): Promise<ApiResponse<Data>> {
    const response = await call;
    for (const step of this.responseSteps) {
      await step(response);
    }
    return response;
  }
}
