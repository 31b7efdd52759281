/*
 * Runs one report through `getAttachmentMetadata`, which joins paths to details by file name,
 * without folder or extension.
 */
import { getAttachmentMetadata } from './attachment-metadata';

test('a submission tells when the files of its report were made, and nothing of others', () => {
  const photos = ['report/juniper-corner/site42/photo/rep7/a.jpg', 'site42/rep7/b.jpg', 'site42/rep7/unknown.jpg'];
  const documents = ['site42/rep7/c.pdf'];
  const createdAt = '2024-01-15T07:30:25.000Z';
  // `c` has no `createdAt`, `unknown` no details and `removed` no file, so none of them comes out.
  const attachmentDetails = { a: { createdAt }, b: { createdAt }, c: { name: 'Invoice' }, removed: { createdAt } };
  expect(getAttachmentMetadata({ questions: [{ type: 'open', photos, documents }], attachmentDetails })).toEqual({
    a: { uri: photos[0], createdAt },
    b: { uri: photos[1], createdAt },
  });
});
