/*
 * Checks which paths of a question's photos count as missing.
 */
import { type Question } from '@/domain/question';
import { files } from '@/platform/files';

import { validateReportAttachments } from './validate-report-attachments';

const withPhotos = (...photos: string[]) => ({ questions: [{ type: 'open', photos } as Question] });
/**
 * Only the first is written to the phone; the second passes by the form of its path.
 */
const present = ['site42/rep7/there.jpg', 'report/juniper-corner/site42/photo/rep7/a.jpg'];

test('what is neither on the phone nor in cloud storage is missing', async () => {
  await files.write('site42/rep7/there.jpg', '');
  await expect(validateReportAttachments(withPhotos(...present))).resolves.toBeUndefined();
  // The two present photos take positions 0 and 1, so the empty path is at 2.
  await expect(validateReportAttachments(withPhotos(...present, '', 'file:///old/lost.jpg'))).rejects.toMatchObject({
    name: 'ValidateReportAttachmentsError',
    missing: [{ position: 2 }, { position: 3, path: 'file:///old/lost.jpg' }],
  });
});
