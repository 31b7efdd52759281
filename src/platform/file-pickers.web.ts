import { type FilePickers, type PickedFile } from './contracts';
import { temporaryAddress } from './temporary-address.web';

function pick(accept: string, isMultiple = true): Promise<PickedFile[]> {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = accept;
  input.multiple = isMultiple;
  return new Promise((resolve) => {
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
  });
}

export const filePickers: FilePickers = {
  pickMedia: ({ kinds, limit }) => pick(kinds.map((kind) => `${kind.slice(0, -1)}/*`).join(), limit > 1),
  pickDocuments: ({ isMultiple }) => pick('', isMultiple),
};
