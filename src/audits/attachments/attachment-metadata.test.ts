import { reportService } from '@/audits/reports/report-service';
import { type Question } from '@/domain/question';
import { lastSignedInUser } from '@/services/session/personal-data';

import { addAttachmentMetadata, getAttachmentMetadata, removeAttachmentMetadata } from './attachment-metadata';

jest.mock('@/platform/secure-store');

test('a submission tells when the files of its report were made, and nothing of others', async () => {
  lastSignedInUser.set('ayu');
  const photos = ['report/juniper-corner/site42/photo/rep7/a.jpg', 'site42/rep7/b.jpg'];
  const report = { firebaseReportID: 'rep7' };
  await reportService.setCache({ ...report, value: { questions: [{ type: 'open', photos } as Question] } });

  const createdAt = '2024-01-15T07:30:25.000Z';
  // Several of one pick come right after each other.
  ['site42/rep7/a.jpg', 'site42/rep7/b.jpg', 'site42/rep7/c.jpg'].forEach((path) =>
    addAttachmentMetadata(report, path, { createdAt }),
  );
  const read = () => getAttachmentMetadata(reportService.getCache(report)!);
  expect(read()).toEqual({ a: { uri: photos[0], createdAt }, b: { uri: photos[1], createdAt } });
  removeAttachmentMetadata(report, photos[1]!);
  expect(read()).toEqual({ a: { uri: photos[0], createdAt } });
  expect(() => addAttachmentMetadata({ firebaseReportID: 'none' }, 'a.jpg', { createdAt })).not.toThrow();
});
