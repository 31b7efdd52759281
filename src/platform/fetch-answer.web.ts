import { type FetchRequest } from './contracts';
import { DownloadError, failingAs } from './download-error';

/** What the back end says in its refusals. */
async function reasonOf(response: Response): Promise<string | undefined> {
  const body = (await response.json().catch(() => undefined)) as { message?: unknown } | undefined;
  return typeof body?.message === 'string' ? body.message : undefined;
}

/** Fails with a `DownloadError` unless the content comes. */
export async function fetchAnswer({ address, headers, signal }: FetchRequest): Promise<Response> {
  const response = await failingAs('network', () => fetch(address, { headers, signal }));
  if (response.ok) return response;
  const { status } = response;
  throw new DownloadError('refused', `Status ${status}`, { status, reason: await reasonOf(response) });
}
