import { openReport } from '@/audits/answering/open-report';
import { UploadReportAttachmentsUsecase } from '@/audits/attachments/upload-report-attachments';
import { reportUsecase } from '@/audits/check-in/report-usecase';
import { type CachedReport } from '@/audits/reports/cached-report';
import { questionnaireRepository } from '@/audits/reports/questionnaire-repository';
import { reportOfflineUseCase } from '@/audits/reports/report-offline-usecase';
import { reportService } from '@/audits/reports/report-service';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { files } from '@/platform/files';
import { reportingClient } from '@/platform/reporting-client';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { putInStorage } from '@/services/files/cloud-storage';
import { lastSignedInUser } from '@/services/session/personal-data';
import { storage } from '@/services/stores/storage';

import { submitReport } from './submit-report';

jest.mock('@/platform/secure-store');
jest.mock('@/services/files/cloud-storage', () => ({ putInStorage: jest.fn() }));

interface ClientOptions {
  beforeSend(event: object, hint: { originalException: unknown }): object | null;
}

/** What the service gets, and what the client keeps for the next report. */
const reports: { message: string; details: object; trail: string[] }[] = [];
const trail: string[] = [];
const states = new Map<string, number>();

/** As the real one does, it takes each error once, and asks the app's filter first. */
const told = new Set<unknown>();
let options: ClientOptions;
const client = {
  init: (given: ClientOptions) => (options = given),
  reactNavigationIntegration: () => ({}),
  setTag: () => undefined,
  getCurrentScope: () => ({ setPropagationContext: () => undefined }),
  addBreadcrumb: ({ message }: { message: string }) => trail.push(message),
  captureException(error: Error, { contexts }: { contexts: { error_details: object } }) {
    if (told.has(error)) return;
    told.add(error);
    if (!options.beforeSend({}, { originalException: error })) return;
    reports.push({ message: error.message, details: contexts.error_details, trail: [...trail] });
  },
  startInactiveSpan: ({ name }: { name: string }) => ({
    spanContext: () => ({}),
    setAttribute: () => undefined,
    setStatus: ({ code }: { code: number }) => states.set(name, code),
    end: () => undefined,
  }),
} as never;

const [photo, signature] = ['shop/r1/Q001-1.jpg', 'shop/r1/sign.png'];
const report: CachedReport = {
  site: 'shop',
  questions: [{ type: 'open', answer: 'SECRET', comment: 'SECRET', photos: [photo] }],
  signatures: [{ name: 'SECRET', position: 'Cook', path: signature, isSigned: true }],
  emailTargets: [{ email: 'SECRET@demo.test', enabled: true, setByAdmin: false, status: 'unsent' }],
  schedule: { scheduleType: 'adhoc' } as SiteScheduleDetail,
  coordinates: { latitude: 1, longitude: 1 },
  datetimeIn: '2026-03-02T08:00:00.000Z',
};
const open = () => openReport({ kind: 'single', reportID: 'r1' })!;
const submit = (lostFiles: 'looked-for' | 'asked-about' = 'asked-about') => {
  const uploader = new UploadReportAttachmentsUsecase({ organizationID: 'org' });
  return submitReport({ report: open(), uploadFiles: (all) => uploader.upload(all) }, lostFiles).catch(() => undefined);
};
const refuse = (refused: string) =>
  jest.mocked(putInStorage).mockImplementation(async (path) => {
    if (path === refused) throw new Error('storage/unauthorized');
  });
const failPost = (error: Error) =>
  jest.spyOn(questionnaireRepository, 'submitQuestionnaire').mockRejectedValueOnce(error);

beforeEach(async () => {
  jest.restoreAllMocks();
  jest.spyOn(reportingClient, 'loaded').mockReturnValue(client);
  jest.spyOn(reportingClient, 'use').mockImplementation((action) => action(client));
  observabilitySentry.initSentry();
  for (const kept of [reports, trail]) kept.length = 0;
  states.clear();
  storage.clear();
  lastSignedInUser.set('ana');
  connectivityStateRepository.setEnabledOfflineMode(false);
  jest.spyOn(questionnaireRepository, 'submitQuestionnaire').mockResolvedValue({});
  jest.mocked(putInStorage).mockResolvedValue();
  await Promise.all([photo, signature].map((path) => files.write(path, '')));
  await reportService.setCache({ firebaseReportID: 'r1', value: report });
});

test.each<{ when: string; fail(): unknown; says: string; step: string; type?: string; filesNotSent?: number }>([
  {
    when: 'the audit has no schedule',
    fail: () => reportService.setCache({ firebaseReportID: 'r1', value: { ...report, schedule: undefined } }),
    says: 'Schedule is not found',
    step: 'questionnaire.validate',
  },
  {
    when: 'a photo never becomes small',
    fail: () => jest.spyOn(open(), 'settled').mockRejectedValue(new Error('A file is still on its way')),
    says: 'A file is still on its way',
    step: 'questionnaire.prepare',
  },
  {
    when: 'the server gives the report no id',
    fail: () => {
      jest.spyOn(reportOfflineUseCase, 'isOfflineReport').mockReturnValue(true);
      jest.spyOn(reportUsecase, 'startCheckInReport').mockRejectedValue(new Error('Unknown site'));
    },
    says: 'Unknown site',
    step: 'firebase.validate',
  },
  {
    when: 'the report is thrown away meanwhile',
    fail: () =>
      jest.spyOn(open(), 'getServerID').mockImplementation(async () => {
        reportService.removeCache({ firebaseReportID: 'r1' });
        return 'r1';
      }),
    says: 'Report has no data',
    step: 'questionnaire.validate',
    type: 'missing_questionnaire',
  },
  {
    when: 'the phone has lost a file',
    fail: () => files.remove(photo),
    says: 'Error validating report attachments',
    step: 'questionnaire.validate',
  },
  {
    when: 'a photo is refused',
    fail: () => refuse(photo),
    says: 'Files failed to upload',
    step: 'questionnaire.upload',
    filesNotSent: 1,
  },
  {
    when: 'a signature is refused',
    fail: () => refuse(signature),
    says: 'Signature failed to upload',
    step: 'questionnaire.upload',
    type: 'signature_upload_failed',
    filesNotSent: 1,
  },
  {
    when: 'the server fails at the report itself',
    fail: () => failPost(new Error('Being rebuilt')),
    says: 'Being rebuilt',
    step: 'questionnaire.submit',
    filesNotSent: 0,
  },
])('what a report says when $when', async ({ fail, says, step, type = 'general_error', filesNotSent = 2 }) => {
  await fail();
  await submit('looked-for');
  expect(reports.at(-1)).toEqual({
    message: says,
    details: {
      firebaseReportID: 'r1',
      step,
      error_type: type,
      files: 2,
      filesNotSent,
      dateTimeIn: report.datetimeIn,
    },
    trail: ['Starting report submission', 'Submit report failed'],
  });
  expect(states.get('submitReport')).toBe(2);
  expect(JSON.stringify(reports)).not.toContain('SECRET');
});

test('a file that is refused has a report of its own', async () => {
  refuse(photo);
  await submit();
  const details = { step: 'upload.file', organizationID: 'org', kind: 'photos', path: photo, files: 2 };
  expect(reports[0]).toMatchObject({ message: 'storage/unauthorized', details });
});

test('a failure of the network goes with the next report', async () => {
  failPost(new NoAnswerError('NETWORK_ERROR'));
  await submit();
  expect(reports).toEqual([]);
  failPost(new Error('Being rebuilt'));
  await submit();
  expect(reports).toHaveLength(1);
  expect(reports[0]!.trail.slice(0, 3)).toEqual([
    'Starting report submission',
    'Submit report failed',
    'Filtered business logic error',
  ]);
});
