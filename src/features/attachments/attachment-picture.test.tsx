/*
 * Checks which words stand in for a photo whose address the server refuses to give, using the real
 * query client and a mocked repository.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { screen } from '@testing-library/react-native';

import { RefusalError } from '@/services/api/refusal-error';
import { attachmentRepository } from '@/services/files/attachment-repository';
import { queryClient } from '@/services/query/query-client';
import { renderInKit } from '@/ui/testing';

import { AttachmentPicture } from './attachment-picture';

jest.mock('@/platform/secure-store');

test("a photo that the server has, and gives no address for, isn't told as lost", async () => {
  const refusal = new RefusalError('File not found', true, 404);
  jest.spyOn(attachmentRepository, 'getAttachmentSignedUrl').mockRejectedValue(refusal);
  // The path has to count as a reference key: for any other, `BrokenFile` draws an icon with a red
  // border and no text.
  renderInKit(
    <QueryClientProvider client={queryClient}>
      <AttachmentPicture kind="photo" path="key-of-another-phone" />
    </QueryClientProvider>,
  );
  expect(await screen.findByText("This can't be opened on your device")).toBeOnTheScreen();
  // The client is shared, so the refusal mustn't stay in its cache.
  queryClient.clear();
});
