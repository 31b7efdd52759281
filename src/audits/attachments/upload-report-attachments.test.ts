/*
 * Runs the upload of a report's files against a mocked Firebase storage, while the phone's files
 * come from the `files` module. `arrange` decides which uploads are refused and which stored paths
 * are gone or give no clear answer, and collects the paths that arrive; `run` then uploads a
 * report. The first test goes on to enter the result into a report that has changed meanwhile.
 * Paths once found stay known for the whole test file, because the uploader remembers them at
 * module level, so each test uses names of its own.
 */
import { type FirebaseStorage, getMetadata, type StorageReference, uploadBytesResumable } from 'firebase/storage';

import { reportService } from '@/audits/reports/report-service';
import { type Question } from '@/domain/question';
import { files } from '@/platform/files';

import { getTotalAttachments, withStoredPaths } from './report-files';
import { UploadReportAttachmentsUsecase } from './upload-report-attachments';

/**
 * Jest lifts `jest.mock` above the other statements and lets a factory use outer variables only if
 * their names start with `mock`. It is read when `getStorage` is called, by which time it has its
 * value.
 */
const mockStorage = {} as FirebaseStorage;
// The failures here are deliberate, and each is logged by the uploader.
jest.mock('@/services/error-reports/observability-sentry');
jest.mock('@/services/firebase/firebase-repository', () => ({
  firebaseRepository: { getStorage: async () => mockStorage },
}));
jest.mock('firebase/storage', () => ({
  ref: (_storage: unknown, fullPath: string) => ({ fullPath }),
  getMetadata: jest.fn(),
  uploadBytesResumable: jest.fn(),
}));

const folder = 'report/juniper-corner/site42';
const question = (fields: Partial<Question>) => ({ type: 'open', ...fields }) as Question;

/** What arrives, and what the storage answers. */
function arrange({ refused = [], gone = [], unknown = [] }: Partial<Record<string, string[]>> = {}) {
  const arrived: string[] = [];
  // Hands over the path in place of the file's content, so that `uploadBytesResumable` can tell by
  // its `content` which file it got and `refused` can list local paths.
  jest.spyOn(files, 'lend').mockImplementation((path, read) => read(path as unknown as Blob));
  // The result must be a promise that also has `on` and `cancel`, as an upload task of Firebase
  // has. The timer lets it settle later, not within the call.
  jest.mocked(uploadBytesResumable).mockImplementation(((file: StorageReference, content: string) => {
    const upload = new Promise((resolve, reject) =>
      setTimeout(() => {
        if (refused.includes(content)) return reject(new Error('storage/unauthorized'));
        arrived.push(file.fullPath);
        resolve({ metadata: file });
      }, 1),
    );
    return Object.assign(upload, { on: () => undefined, cancel: () => undefined });
  }) as unknown as typeof uploadBytesResumable);
  jest.mocked(getMetadata).mockImplementation(((file: StorageReference) => {
    // Only `object-not-found` proves that a file is gone. The other code stands for a storage that
    // couldn't be asked, and a path in neither list is found.
    const code = gone.includes(file.fullPath) ? 'object-not-found' : 'retry-limit-exceeded';
    return [...gone, ...unknown].includes(file.fullPath)
      ? Promise.reject(Object.assign(new Error(), { code: `storage/${code}` }))
      : Promise.resolve(file);
  }) as unknown as typeof getMetadata);
  return { arrived };
}

const run = (report: Parameters<UploadReportAttachmentsUsecase['upload']>[0], onProgress = jest.fn()) =>
  new UploadReportAttachmentsUsecase({ organizationID: 'juniper-corner', onProgress }).upload(report);

test('every file finds its place, and a failed one keeps its path and stops no other', async () => {
  const names = ['1.jpg', '2.jpg', '3.mp4', '4.pdf', '5.png'].map((name) => `site42/rep7/${name}`);
  await Promise.all(names.map((path) => files.write(path, '')));
  const [one, two, video, document, signature] = names as [string, string, string, string, string];
  // `refused` takes paths on the phone, `gone` takes those in cloud storage.
  const { arrived } = arrange({ refused: [two], gone: [`${folder}/photo/rep7/gone.jpg`] });
  // The answer is "yes", so only the video under `yes` is listed and uploaded.
  const followUps = { yes: [question({ videos: [video] })], no: [question({ videos: ['site42/rep7/other.mp4'] })] };
  const report = {
    questions: [
      question({ photos: [one, two, `${folder}/photo/rep7/there.jpg`, `${folder}/photo/rep7/gone.jpg`] }),
      question({
        answer: 'yes',
        isConditional: true,
        documents: [document, 'site42/rep7/lost.pdf'],
        conditionalQuestion: { conditions: followUps },
      }),
    ],
    signatures: [{ path: signature, name: '', position: '', isSigned: true }],
    selfieSignatures: [{ path: '', title: '' }],
  };
  // Four photos, two documents, the video of the open follow-up question, one signature and one
  // selfie with an empty path. The video under `no` isn't counted.
  expect(getTotalAttachments(report).totalAttachments).toBe(9);

  const onProgress = jest.fn();
  const { stored, failed } = await run(report, onProgress);
  // Five of the nine get there: four uploads, and `there.jpg`, which is in storage already. Failed
  // files don't raise the count, so it ends at 5 of 9.
  expect(onProgress.mock.calls).toEqual([1, 2, 3, 4, 5].map((uploaded) => [uploaded, 9]));
  // Sorted, as the order of arrival doesn't matter. `there.jpg` is absent because nothing was sent
  // for it.
  expect(arrived.sort()).toEqual(
    ['document/rep7/4.pdf', 'photo/rep7/1.jpg', 'signatures/rep7/5.png', 'video/rep7/3.mp4'].map(
      (path) => `${folder}/${path}`,
    ),
  );
  // The refused upload may succeed another time, so it isn't gone. The other three were found
  // nowhere: not in storage, not on the phone, and without any path.
  expect(failed.map(({ file, isGone }) => [file.path, isGone])).toEqual([
    [two, false],
    [`${folder}/photo/rep7/gone.jpg`, true],
    ['site42/rep7/lost.pdf', true],
    ['', true],
  ]);

  // What was entered while the files were on their way stays.
  report.questions[0]!.comment = 'Typed meanwhile';
  // Stored paths are looked up by the old path and not by position, so a photo added after the
  // upload shifts nothing and keeps its local path.
  report.questions[0]!.photos!.push('site42/rep7/new.jpg');
  const { questions, signatures } = withStoredPaths(report, stored);
  expect(questions[0]).toMatchObject({
    comment: 'Typed meanwhile',
    photos: [`${folder}/photo/rep7/1.jpg`, two, ...report.questions[0]!.photos!.slice(2)],
  });
  // The file under `no` was neither sent nor reported as failed, and so its path stays.
  expect(questions[1]!.conditionalQuestion!.conditions).toMatchObject({
    yes: [{ videos: [`${folder}/video/rep7/3.mp4`] }],
    no: [{ videos: ['site42/rep7/other.mp4'] }],
  });
  expect(signatures[0]).toMatchObject({ path: `${folder}/signatures/rep7/5.png`, isSigned: true });
});

test('a storage that does not answer says nothing about a file', async () => {
  const path = `${folder}/photo/rep7/unknown.jpg`;
  arrange({ unknown: [path] });
  // Had the failed request been taken for a missing file, `isGone` would be true.
  expect((await run({ questions: [question({ photos: [path] })] })).failed).toMatchObject([{ isGone: false }]);
});

test('a photo that was taken while the report got its id goes to the folder of that id', async () => {
  await files.write('site42/offline-report-1/late.jpg', '');
  const { arrived } = arrange();
  // Stands for the server's id having replaced the offline one: the file is still read from the
  // old folder, but its stored path is built with `rep7`.
  jest.spyOn(reportService, 'getPresentID').mockReturnValue('rep7');
  await run({ questions: [question({ photos: ['site42/offline-report-1/late.jpg'] })] });
  expect(arrived).toEqual([`${folder}/photo/rep7/late.jpg`]);
});
