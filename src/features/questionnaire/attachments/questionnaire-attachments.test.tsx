/*
 * Tests the attachments of a question from the buttons down to the cached report and the files on
 * the phone, with the pickers, the resizing and the views that need a device replaced by mocks.
 * `open` stores a report with one question and draws it through `show`, `pick` sets what the
 * gallery hands over, and `press` finds a button by its name. `leave` unmounts the view and lets
 * go of the report, so a test can walk away in the middle of the work and come back with another
 * `show`.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { act, screen, userEvent, waitFor } from '@testing-library/react-native';
import { File, Paths } from 'expo-file-system';

import { openReport } from '@/audits/answering/open-report';
import { reportService } from '@/audits/reports/report-service';
import { type Question } from '@/domain/question';
import { clearQuestion } from '@/features/questionnaire/cleared-question';
import { OpenQuestionProvider, useOpenedQuestion } from '@/features/questionnaire/question/open-question';
import { OpenReportProvider } from '@/features/questionnaire/report-provider';
import { filePickers } from '@/platform/file-pickers';
import { files } from '@/platform/files';
import { PickError } from '@/platform/pick-error';
import { pictures } from '@/platform/pictures';
import { queryClient } from '@/services/query/query-client';
import { lastSignedInUser } from '@/services/session/personal-data';
import { rootStateStore } from '@/services/stores/root-state-store';
import { renderInKit } from '@/ui/testing';

import { QuestionnaireAttachments } from './questionnaire-attachments';

jest.mock('@/services/firebase/firebase-repository', () => ({ firebaseRepository: {} }));
jest.mock('@/platform/secure-store');
jest.mock('@/services/error-reports/observability-sentry');
// These mocks return nothing by themselves, so a test says with `pick` what comes back before it
// opens the gallery.
jest.mock('@/platform/file-pickers', () => ({ filePickers: { pickMedia: jest.fn(), pickDocuments: jest.fn() } }));
jest.mock('@/platform/pictures', () => ({ pictures: { resize: jest.fn() } }));
jest.mock('@/services/users/use-authed-user', () => ({ useAuthedUser: () => ({ data: undefined }) }));
jest.mock('@/services/organization/organization-settings', () => ({
  useUserOrganizationQuery: () => ({ data: { allowGallery: true } }),
}));
jest.mock('@/features/questionnaire/report-address', () => ({
  useReportAddress: () => ({ siteID: 'shop', firebaseReportID: 'one', auditType: 'single' }),
}));
// Pictures need a real device, or a browser.
jest.mock('@/features/attachments/attachment-picture', () => ({
  AttachmentPicture: () => null,
  BrokenFile: () => null,
}));
// An empty module is enough as long as no test opens the camera or a video, since drawing an
// undefined component throws.
jest.mock('@/features/camera/camera-sheet', () => ({}));
jest.mock('@/features/attachments/video-player', () => ({}));

const path = ['questions', 0];

function Shown() {
  return (
    <OpenQuestionProvider value={useOpenedQuestion(path)}>
      <QuestionnaireAttachments filePath="shop/one/Q001" />
    </OpenQuestionProvider>
  );
}

/**
 * Replaced by each `show`. A test that leaves early shows the report again later, so `afterEach`
 * takes down the view that was drawn last.
 */
let leave = () => undefined as void;

/** The question of the report on the phone. */
function show() {
  const report = openReport({ kind: 'single', reportID: 'one' })!;
  // Held before the first draw and let go after unmounting, so the report is held for as long as
  // it is on the screen.
  const letGo = report.hold();
  const view = renderInKit(
    <QueryClientProvider client={queryClient}>
      <OpenReportProvider report={report}>
        <Shown />
      </OpenReportProvider>
    </QueryClientProvider>,
  );
  leave = () => {
    view.unmount();
    letGo();
  };
  return {
    report,
    getPhotos: () => report.form.getValue<string[]>(['questions', 0, 'photos'])!,
  };
}

async function open(question: Partial<Question>) {
  // Has to be stored before `show`, which counts on `openReport` finding a report.
  await reportService.setCache({ firebaseReportID: 'one', value: { questions: [{ type: 'open', ...question }] } });
  return show();
}

const press = async (name: string) => userEvent.setup().press(await screen.findByRole('button', { name }));

function pick(...names: string[]) {
  const picked = names.map((name) => {
    // The file is really written, so that its uri leads to something when the picked file is taken
    // over.
    const file = new File(Paths.cache, name);
    file.write(name);
    return { uri: file.uri, name, isImage: true };
  });
  jest.mocked(filePickers.pickMedia).mockResolvedValue(picked);
}

/**
 * Only the first and the third are written to the phone before each test. The second has a path of
 * another form and is only named in the list.
 */
const photos = ['shop/one/Q001-001-a.jpg', 'report/org/shop/photo/one/Q001-002-b.jpg', 'shop/one/Q001-003-c.jpg'];

beforeEach(async () => {
  lastSignedInUser.set('ana');
  // Writes the small picture anew at each call, so one is there even if the last was moved away.
  jest.mocked(pictures.resize).mockImplementation(async () => {
    const small = new File(Paths.cache, 'small.jpg');
    small.write('small');
    return small.uri;
  });
  // Comes before the writing, and clears what earlier tests left, which would otherwise turn up
  // when a test lists the folder.
  await files.remove('shop/one');
  await Promise.all([photos[0]!, photos[2]!].map((photo) => files.write(photo, 'photo')));
});
afterEach(async () => {
  leave();
  // `process.nextTick` takes the resolve function as its callback, so this waits one tick for what
  // the unmounting set off before the queries are cleared.
  await new Promise(process.nextTick);
  queryClient.clear();
});

// Three photos fill a limit of 3, which leaves only the video and the file, while a limit of 4 has
// one place left. A minimum of 4 without a limit makes room for four as well. Without limits
// nothing can be added, yet the photos are still shown.
test.each([
  [{ photoLimit: 3, videoLimit: 1, documentLimit: 1 }, ['Add Video', 'Add File']],
  [{ photoLimit: 4 }, ['Add Photo: Camera', 'Add Photo: Gallery']],
  [{ photoMinimum: 4 }, ['Add Photo: Camera', 'Add Photo: Gallery']],
  [{}, []],
])('with three photos and %j one can add %j', async (limits, names) => {
  await open({ photos, ...limits });
  // Waits for the last photo first, as `queryAllByRole` doesn't wait and could find no buttons
  // yet.
  expect(await screen.findByRole('button', { name: 'Image 3' })).toBeOnTheScreen();
  const shown = screen.queryAllByRole('button', { name: /^Add/ }).map((button) => button.props.accessibilityLabel);
  expect(shown).toEqual(names);
});

test('a photo is replaced in its place, although the list is full', async () => {
  const { getPhotos } = await open({ photos, photoLimit: 3 });
  const replace = async () => {
    await press('Image 2');
    await press('Change');
    await press('Gallery');
  };
  // With nothing picked, the old photo has to stay in its place.
  pick();
  await replace();
  expect(getPhotos()).toEqual(photos);

  pick('new.jpg');
  await replace();
  // The new name has the number 002 of the second place. It no longer contains `.original`, so the
  // smaller picture is already in the list.
  await waitFor(() => expect(getPhotos()[1]).toMatch(/^shop\/one\/Q001-002-[\d-]+\.jpg$/));
  expect([getPhotos()[0], getPhotos()[2]]).toEqual([photos[0], photos[2]]);
  // One picture is asked for although the list is full: the limit of 3 less the three photos would
  // be 0.
  expect(filePickers.pickMedia).toHaveBeenLastCalledWith({ kinds: ['images'], limit: 1 });
});

test('the deleted photo goes with its file, and no other', async () => {
  const { getPhotos } = await open({ photos });
  await press('Image 1');
  await press('Delete');
  expect(getPhotos()).toEqual(photos.slice(1));
  await waitFor(async () => expect(await files.exists(photos[0]!)).toBe(false));
  expect(await files.exists(photos[2]!)).toBe(true);
});

test('picked photos are in the report at once, and are made smaller also after the person has left', async () => {
  const endings: (() => void)[] = [];
  // Collects the endings instead of resolving, so the test decides when each picture is done.
  jest.mocked(pictures.resize).mockImplementation((uri) => new Promise((resolve) => endings.push(() => resolve(uri))));
  pick('1.jpg', '2.jpg');
  await open({ comment: 'typed', photoLimit: 5 });
  await press('Add Photo: Gallery');
  const original = expect.stringMatching(/^shop\/one\/Q001-00\d-[\d-]+\.original\.jpg$/);
  const small = expect.stringMatching(/^shop\/one\/Q001-00\d-[\d-]+\.jpg$/);
  const onPhone = () => reportService.getCache({ firebaseReportID: 'one' })!;
  // Both originals are in the cached report before either picture has been made smaller.
  await waitFor(() => expect(onPhone().questions[0]!.photos).toEqual([original, original]));
  leave();
  // The view is gone by now, so the smaller picture has to reach the cached report without it.
  endings[0]!();
  await waitFor(() => expect(onPhone().questions[0]!.photos).toEqual([small, original]));
  // The comment shows that the late change touched the photos and didn't write over the rest of
  // the question.
  expect(onPhone().questions[0]!.comment).toBe('typed');
  const createdAt = expect.stringMatching(/^\d{4}-.*Z$/);
  expect(Object.values(onPhone().attachmentDetails ?? {})).toEqual([{ createdAt }, { createdAt }]);

  const { getPhotos } = show();
  // Two photos make two calls in all, so opening the report again must not start the second
  // picture once more.
  await waitFor(() => expect(endings).toHaveLength(2));
  act(endings[1]!);
  await waitFor(() => expect(getPhotos()).toEqual([small, small]));
});

test('a photo that was not made smaller before the app ended is so when the report is opened again', async () => {
  // The `.original` in the name is all that tells this report of the unfinished work. The png
  // becomes a jpg under the same name.
  const original = 'shop/one/Q001-001-new.original.png';
  await files.write(original, 'photo');
  const { getPhotos } = await open({ photos: [original, photos[2]!] });
  await waitFor(() => expect(getPhotos()).toEqual(['shop/one/Q001-001-new.jpg', photos[2]]));
  await waitFor(async () => expect(await files.exists(original)).toBe(false));
});

test('a photo that is made smaller while somebody else signs in stays with its own person', async () => {
  let fail = () => undefined as void;
  // Holds and then rejects the first call only. The attempt after `ana` has come back uses the
  // mock from `beforeEach` and succeeds.
  jest.mocked(pictures.resize).mockReturnValueOnce(new Promise((_, reject) => (fail = () => reject(new Error()))));
  pick('1.jpg');
  await open({ photoLimit: 5 });
  await press('Add Photo: Gallery');
  const onPhone = () => reportService.getCache({ firebaseReportID: 'one' })!.questions[0]!.photos;
  await waitFor(() => expect(onPhone()).toHaveLength(1));
  leave();
  lastSignedInUser.set('ben');
  // The report of `ben` has the same ID, so a late change that went by the ID alone would end up
  // in it.
  await reportService.setCache({ firebaseReportID: 'one', value: { questions: [{ type: 'open' }] } });
  fail();
  // `waitFor` would pass at once, since there are no photos to begin with. The pause gives a wrong
  // change the time to appear.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(onPhone()).toBeUndefined();

  lastSignedInUser.set('ana');
  const { getPhotos } = show();
  await waitFor(() => expect(getPhotos()).toEqual([expect.not.stringContaining('original')]));
  expect(await files.exists(getPhotos()[0]!)).toBe(true);
});

test('Clear takes all photos of a question, those on their way too, and nothing of another one', async () => {
  let endStorage = () => undefined as void;
  const adopt = jest.spyOn(files, 'adopt');
  // Keeps the picked file on its way until `endStorage` is called, so that Clear runs before it is
  // stored. The file is written only afterwards, and has to be removed all the same.
  adopt.mockImplementationOnce(async (_, path) => {
    await new Promise<void>((resolve) => (endStorage = resolve));
    await files.write(path, 'late');
  });
  pick('late.jpg');
  const { report, getPhotos } = await open({ photos, photoLimit: 5 });
  await press('Add Photo: Gallery');
  await waitFor(() => expect(adopt).toHaveBeenCalled());
  act(() => {
    // Belongs to another question, so it must still be arriving after Clear.
    const endOther = report.files.expectFile({ uri: 'other.jpg', kind: 'photos', question: 'questions[10]' });
    clearQuestion(report, 0);
    expect(rootStateStore.get(report.files.arrivingAtom)).toMatchObject([{ uri: 'other.jpg' }]);
    endOther();
  });
  endStorage();
  // The folder has to be empty of the two photos written before the test and of the late one.
  await waitFor(async () => expect(await files.list('shop/one')).toEqual([]));
  expect(getPhotos()).toEqual([]);
});

test('photos beyond the limit are left out, and the person is told', async () => {
  pick('1.jpg', '2.jpg', '3.jpg');
  // Three photos and a limit of 5 leave room for two of the three that are picked.
  const { getPhotos } = await open({ photos, photoLimit: photos.length + 2 });
  await press('Add Photo: Gallery');
  expect(await screen.findByText(/the limit is reached/)).toBeOnTheScreen();
  expect(getPhotos()).toHaveLength(photos.length + 2);
});

test('a photo that cannot be stored leaves the list as it was, and the person is told', async () => {
  jest.mocked(pictures.resize).mockRejectedValue(new Error('Not a picture'));
  pick('broken.jpg');
  const { getPhotos } = await open({ photos, photoLimit: 5 });
  await press('Add Photo: Gallery');
  expect(await screen.findByText('Your last change could not be stored')).toBeOnTheScreen();
  expect(getPhotos()).toEqual(photos);

  // A `PickError` has a message of its own, apart from the one for a change that couldn't be
  // stored.
  jest.mocked(filePickers.pickMedia).mockRejectedValue(new PickError('In the cloud, without a network'));
  await press('Add Photo: Gallery');
  expect(await screen.findByText("This can't be opened on your device")).toBeOnTheScreen();
});
