/*
 * Plays a user who isn't root, with a download that fails, and checks the message that remains.
 */
import { provide } from './provide';

test('who can neither install a program nor download it reads why, and what to do', async () => {
  jest.spyOn(process, 'getuid').mockReturnValue(1000);
  jest.spyOn(console, 'log').mockReturnValue();
  // It prints its line twice, and the message must have it once.
  const download = ['--eval', "for (const attempt of [1, 2]) console.error('The server is down.'); process.exit(1)"];
  const need = { reason: 'Tests need it.', name: 'a browser', packages: [], download, advice: 'Buy one.' };
  await expect(provide({ ...need, find: () => undefined })).rejects.toThrow(
    /^The server is down\.\s+Tests need it\. Buy one\.$/,
  );
});
