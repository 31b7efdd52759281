import { QueryClientProvider } from '@tanstack/react-query';
import { act, screen, userEvent, waitFor } from '@testing-library/react-native';
import { File, Paths } from 'expo-file-system';

import { openReport } from '@/audits/answering/open-report';
import { reportService } from '@/audits/reports/report-service';
import { type Question } from '@/domain/question';
import { OpenQuestionProvider, useOpenedQuestion } from '@/features/questionnaire/question/open-question';
import { OpenReportProvider } from '@/features/questionnaire/report-provider';
import { filePickers } from '@/platform/file-pickers';
import { files } from '@/platform/files';
import { pictures } from '@/platform/pictures';
import { queryClient } from '@/services/query/query-client';
import { lastSignedInUser } from '@/services/session/personal-data';
import { renderInKit } from '@/ui/testing';

import { QuestionnaireAttachments } from './questionnaire-attachments';

jest.mock('@/platform/secure-store');
jest.mock('@/services/error-reports/observability-sentry');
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

/** The question of the report on the phone. */
function show() {
  const report = openReport({ kind: 'single', reportID: 'one' })!;
  const letGo = report.hold();
  const view = renderInKit(
    <QueryClientProvider client={queryClient}>
      <OpenReportProvider report={report}>
        <Shown />
      </OpenReportProvider>
    </QueryClientProvider>,
  );
  return {
    getPhotos: () => report.form.getValue<string[]>(['questions', 0, 'photos'])!,
    leave() {
      view.unmount();
      letGo();
    },
  };
}

async function open(question: Partial<Question>) {
  await reportService.setCache({ firebaseReportID: 'one', value: { questions: [{ type: 'open', ...question }] } });
  return show();
}

const press = async (name: string) => userEvent.setup().press(await screen.findByRole('button', { name }));

function pick(...names: string[]) {
  const picked = names.map((name) => {
    const file = new File(Paths.cache, name);
    file.write(name);
    return { uri: file.uri, name, isImage: true };
  });
  jest.mocked(filePickers.pickMedia).mockResolvedValue(picked);
}

const photos = ['shop/one/Q001-001-a.jpg', 'report/org/shop/photo/one/Q001-002-b.jpg', 'shop/one/Q001-003-c.jpg'];

beforeEach(async () => {
  lastSignedInUser.set('ana');
  jest.mocked(pictures.resize).mockImplementation(async (uri) => uri.replace('.png', '.jpg'));
  await Promise.all([photos[0]!, photos[2]!].map((photo) => files.write(photo, 'photo')));
});
afterEach(() => queryClient.clear());

test.each([
  [{ photoLimit: 3, videoLimit: 1, documentLimit: 1 }, ['Add Video', 'Add File']],
  [{ photoLimit: 4 }, ['Add Photo: Camera', 'Add Photo: Gallery']],
  [{}, []],
])('with three photos and %j one can add %j', async (limits, names) => {
  await open({ photos, ...limits });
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
  pick();
  await replace();
  expect(getPhotos()).toEqual(photos);

  pick('new.jpg');
  await replace();
  await waitFor(() => expect(getPhotos()[1]).toMatch(/^shop\/one\/Q001-002-[\d-]+\.jpg$/));
  expect([getPhotos()[0], getPhotos()[2]]).toEqual([photos[0], photos[2]]);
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

test('a photo that is ready only after the person has left, or come back, is in the report all the same', async () => {
  const endings: (() => void)[] = [];
  jest.mocked(pictures.resize).mockImplementation((uri) => new Promise((resolve) => endings.push(() => resolve(uri))));
  pick('1.jpg', '2.jpg');
  const { leave } = await open({ comment: 'typed', photoLimit: 5 });
  await press('Add Photo: Gallery');
  await waitFor(() => expect(endings).toHaveLength(1));
  leave();
  endings[0]!();
  const [question] = await waitFor(() => {
    const { questions } = reportService.getCache({ firebaseReportID: 'one' })!;
    expect(questions[0]!.photos).toHaveLength(1);
    return questions;
  });
  expect(question!.comment).toBe('typed');
  const { attachmentDetails } = reportService.getCache({ firebaseReportID: 'one' })!;
  expect(Object.values(attachmentDetails ?? {})).toEqual([{ createdAt: expect.stringMatching(/^\d{4}-.*Z$/) }]);

  const { getPhotos } = show();
  await waitFor(() => expect(endings).toHaveLength(2));
  act(endings[1]!);
  await waitFor(() => expect(getPhotos()).toEqual([question!.photos![0], expect.stringContaining('Q001-002')]));
});

test('a photo that cannot be stored leaves the list as it was, and the person is told', async () => {
  jest.mocked(pictures.resize).mockRejectedValue(new Error('Not a picture'));
  pick('broken.jpg');
  const { getPhotos } = await open({ photos, photoLimit: 5 });
  await press('Add Photo: Gallery');
  expect(await screen.findByText('Your last change could not be stored')).toBeOnTheScreen();
  expect(getPhotos()).toEqual(photos);
});
