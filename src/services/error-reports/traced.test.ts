/*
 * Runs traces against a fake reporting client and checks what they leave behind: which spans
 * failed, the details they carry and the step named in the error report. The fake client writes
 * each started span into a shared list, which is emptied before each test, and `failing` supplies
 * a run whose innermost step breaks in the way a case chooses. The last test takes the client away
 * and checks that results and errors still come through unchanged.
 */
import { reportingClient } from '@/platform/reporting-client';

import { observabilitySentry } from './observability-sentry';
import { traced } from './traced';

interface Followed {
  op: string;
  status?: number;
  details?: Record<string, unknown>;
  isOver?: boolean;
}

const spans: Followed[] = [];
const captureException = jest.fn();

function startInactiveSpan({ op }: { op: string }) {
  const span: Followed = { op };
  spans.push(span);
  return {
    spanContext: () => ({}),
    setStatus: ({ code }: { code: number }) => (span.status = code),
    setAttribute: (_: string, text: string) => (span.details = JSON.parse(text)),
    end: () => (span.isOver = true),
  };
}

const client = {
  startInactiveSpan,
  captureException,
  getCurrentScope: () => ({ setPropagationContext: () => undefined }),
} as never;

beforeEach(() => {
  spans.length = 0;
  jest.spyOn(reportingClient, 'loaded').mockReturnValue(client);
  jest.spyOn(reportingClient, 'use').mockImplementation((action) => action(client));
});

const fault = new Error('No space left');
const step = (op: string) => ({ op, description: op });
const run = { name: 'run', ...step('run') };

/**
 * `failureOf` goes to the run, the outer and the inner step, because a returned failure passes up
 * as an ordinary result and each level has to recognise it for itself.
 */
async function failing(fail: () => Promise<unknown>, failureOf?: (result: unknown) => unknown) {
  await traced({ ...run, failureOf }, async (trace) => {
    await trace.step(step('first'), () => 1);
    return trace.step({ ...step('outer'), failureOf }, (outer) =>
      outer.step({ ...step('inner'), failureOf, failureData: { files: 2 } }, fail),
    );
  });
}

test.each([
  ['is thrown', () => failing(() => Promise.reject(fault))],
  [
    'comes as a result',
    () =>
      failing(
        async () => ({ error: fault }),
        (result) => (result as { error: Error }).error,
      ),
  ],
  [
    'is the cause of another',
    () =>
      traced(run, async () => {
        const cause = await failing(() => Promise.reject(fault)).catch((error: unknown) => error);
        throw new Error('The report is not saved', { cause });
      }),
  ],
])('a failure that %s is reported with its innermost step', async (_, fail) => {
  const thrown = await fail().catch((error: unknown) => error);
  // A failure that comes as a result throws nothing, so `thrown` is undefined there and the fault
  // itself is logged.
  observabilitySentry.logError(thrown ?? fault);
  const contexts = { error_details: { step: 'inner' } };
  expect(captureException).toHaveBeenLastCalledWith(expect.any(Error), { level: 'error', contexts });
  const inner = spans.find(({ op }) => op === 'inner');
  expect(inner?.details).toMatchObject({ error_message: 'No space left', files: 2 });
  // In the case with a cause two runs are traced, so `run` fails twice; the set leaves one of
  // each. `first` succeeded and must not appear.
  const failed = spans.filter(({ status }) => status === 2).map(({ op }) => op);
  expect([...new Set(failed)]).toEqual(['run', 'outer', 'inner']);
  expect(spans.every(({ isOver }) => isOver)).toBe(true);
});

test('the work has its own outcome where nothing can be told of it', async () => {
  jest.spyOn(reportingClient, 'loaded').mockReturnValue(undefined);
  // Throws while the result is being looked at; `safely` turns that into no failure, so 'done'
  // still comes back.
  const failureOf = () => {
    throw new Error('Nobody can tell');
  };
  expect(await traced({ ...run, failureOf }, (trace) => trace.step(step('a'), () => 'done'))).toBe('done');
  await expect(failing(() => Promise.reject(fault))).rejects.toBe(fault);
});
