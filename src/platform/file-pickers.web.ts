import { type FilePickers, type PickedFile } from './contracts';
import { temporaryAddress } from './temporary-address.web';

function pick(accept: string, isMultiple = true): Promise<PickedFile[]> {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = accept;
  input.multiple = isMultiple;
  // Outside the page, WebKit may forget it while the person chooses, and what they chose with it.
  input.hidden = true;
  document.body.append(input);
  return new Promise<PickedFile[]>((resolve) => {
    input.oncancel = () => resolve([]);
    input.onchange = () =>
      resolve(
        [...(input.files ?? [])].map((file) => ({
          uri: temporaryAddress(file, file.name),
          name: file.name,
          isImage: file.type.startsWith('image/'),
          type: file.type,
          size: file.size,
          content: file,
        })),
      );
    input.click();
  }).finally(() => input.remove());
}

export const filePickers: FilePickers = {
  pickMedia: ({ kinds, limit }) => pick(kinds.map((kind) => `${kind.slice(0, -1)}/*`).join(), limit > 1),
  pickDocuments: ({ isMultiple }) => pick('', isMultiple),
};
