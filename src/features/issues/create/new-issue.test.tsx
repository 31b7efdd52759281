import { renderHook } from '@testing-library/react-native';

import { dayjs } from '@/domain/dates';
import { issueUsecase } from '@/features/issues/data/issue-usecase';
import apiClient from '@/services/api/api-client';
import { useSchemaValidation } from '@/ui/use-schema-validation';

import {
  emptyGenericIssue,
  emptyOperationalIssue,
  type GenericIssue,
  genericIssueSchema,
  getEndDate,
  operationalIssueSchema,
} from './new-issue';

jest.mock('@/platform/secure-store');

beforeEach(() => jest.useFakeTimers({ now: new Date('2026-03-04T10:30') }));
afterEach(() => jest.useRealTimers());

async function findProblems<Values extends object>(
  schema: Parameters<typeof useSchemaValidation<Values, Values>>[0],
  values: Values,
) {
  const { result } = renderHook(() => useSchemaValidation(schema));
  const { errors } = await result.current(values);
  return Object.fromEntries(Object.entries(errors).map(([field, error]) => [field, error?.type]));
}

const leave: GenericIssue = { ...emptyGenericIssue, questionText: 'Three days off', category: 'leave' };
const at = (time: string) => new Date(time).toISOString();

test.each<[string, Partial<GenericIssue>, object]>([
  ['the least', {}, {}],
  ['blanks instead of a summary', { questionText: ' '.repeat(12) }, { questionText: 'min' }],
  ['no category', { category: '' }, { category: 'required' }],
  ['a due date of a moment ago', { dueDate: at('2026-03-04T10:26') }, {}],
  ['a due date that is over', { dueDate: at('2026-03-04T10:24') }, { dueDate: 'dateBeforeNow' }],
  ['a start without an end', { startDate: at('2026-03-05T08:00') }, {}],
  [
    'an end that equals the start',
    { startDate: at('2026-03-05T08:00'), endDate: at('2026-03-05T08:00') },
    { endDate: 'endDateBeforeStartDate' },
  ],
  [
    'an end that is too long ago, and before the start',
    { startDate: at('2026-03-05T08:00'), endDate: at('2026-02-04T10:00') },
    { endDate: 'dateBeforeOneMonth' },
  ],
])('a generic issue with %s', async (_, fields, problems) => {
  expect(await findProblems(genericIssueSchema, { ...leave, ...fields })).toEqual(problems);
});

test('an issue whose answer got lost is found among all of its time, and never taken for another with the same words', async () => {
  const sent = { ...leave, priorityV2: 'p2', assignedTo: '', attachments: [] };
  const issueOf = (name: string, createdAt: string) => ({ ...sent, createdBy: { name }, createdAt: at(createdAt) });
  const server = [
    issueOf('Ana', '2026-03-04T10:29'),
    ...Array.from({ length: 30 }, () => issueOf('Budi', '2026-03-04T10:40')),
    issueOf('Ana', '2026-03-04T12:10'),
  ];
  jest.spyOn(apiClient.client, 'get').mockImplementation(async (path) => {
    const query = new URL(path, 'http://server').searchParams;
    const [from, to] = ['startDate', 'endDate'].map((edge) => query.get(`createdAt[${edge}]`)!);
    const found = server.filter(({ createdAt }) => createdAt >= from! && createdAt <= to!);
    const [page, limit] = [Number(query.get('page')), Number(query.get('limit'))];
    return { ok: true, data: { data: found.slice((page - 1) * limit, page * limit) } } as never;
  });
  const find = (first: string, last = first) =>
    issueUsecase.hasArrived(sent, { first: dayjs(first), last: dayjs(last) }, 'Ana');
  expect(await find('2026-03-04T10:29')).toBe(true);
  expect(await find('2026-03-04T10:30')).toBe(false);
  expect(await find('2026-03-04T10:30', '2026-03-04T11:30')).toBe(true);
});

test('an operational issue needs all but due date and comment', async () => {
  expect(Object.keys(await findProblems(operationalIssueSchema, emptyOperationalIssue)).sort()).toEqual([
    'assignedDepartments',
    'assignedTo',
    'category',
    'department',
    'questionText',
    'siteID',
  ]);
});

test.each([
  ['today', undefined, undefined, '2026-03-04T23:59:59.999'],
  ['the day of the start', at('2026-03-06T08:00'), undefined, '2026-03-06T23:59:59.999'],
  ['its own end', at('2026-03-06T08:00'), at('2026-03-09T12:00'), '2026-03-09T12:00'],
])('an issue ends with %s', (_, startDate, endDate, expected) => {
  expect(getEndDate(startDate, endDate)).toBe(at(expected));
});
