import { type FilePickers, type PickedFile } from './contracts';
import { temporaryAddress } from './temporary-address.web';

function pick(accept: string, limit: number): Promise<PickedFile[]> {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = accept;
  input.multiple = limit > 1;
  return new Promise((resolve) => {
    input.oncancel = () => resolve([]);
    input.onchange = () =>
      resolve(
        [...(input.files ?? [])].slice(0, limit).map((file) => ({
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
  pickMedia: ({ kinds, limit }) => pick(kinds.map((kind) => `${kind.slice(0, -1)}/*`).join(), limit),
  pickDocuments: ({ isMultiple }) => pick('', isMultiple ? Infinity : 1),
};
