import { failureText } from './envelope';
import { type ApiResponse } from './http-client';

/** What the server sent. A failed request throws the server's reason or, if it gives none, `otherwise`. */
export function dataOf<Data>(
  { ok, problem, data }: ApiResponse<Data>,
  otherwise: string | null = problem,
): Data | undefined {
  if (!ok) throw new Error(failureText(data) ?? otherwise ?? '');
  return data?.data;
}
