import { getDocumentAsync } from 'expo-document-picker';
import {
  type ImagePickerOptions,
  launchImageLibraryAsync,
  UIImagePickerPreferredAssetRepresentationMode,
} from 'expo-image-picker';

import { type FilePickers } from './contracts';
import { PickError } from './pick-error';

const lastPart = (uri: string) => uri.slice(uri.lastIndexOf('/') + 1);

async function picked<Result>(picking: Promise<Result>): Promise<Result> {
  try {
    return await picking;
  } catch (cause) {
    throw new PickError(String(cause), { cause });
  }
}

export const filePickers: FilePickers = {
  async pickMedia({ kinds, limit }) {
    const options: ImagePickerOptions = {
      mediaTypes: kinds,
      allowsMultipleSelection: limit > 1,
      selectionLimit: limit,
      orderedSelection: true,
      quality: 1,
      // Otherwise an iPhone gives its own kinds, HEIC and HEVC, which few others show.
      preferredAssetRepresentationMode: UIImagePickerPreferredAssetRepresentationMode.Compatible,
    };
    const { assets } = await picked(launchImageLibraryAsync(options));
    return (assets ?? []).map(({ uri, fileName, type, mimeType, fileSize }) => ({
      uri,
      name: fileName ?? lastPart(uri),
      isImage: type !== 'video',
      type: mimeType,
      size: fileSize,
    }));
  },
  async pickDocuments({ isMultiple }) {
    const { assets } = await picked(
      getDocumentAsync({ type: '*/*', copyToCacheDirectory: true, multiple: isMultiple }),
    );
    return (assets ?? []).map(({ uri, name, mimeType, size }) => ({
      uri,
      name,
      isImage: mimeType?.startsWith('image/') ?? false,
      type: mimeType,
      size,
    }));
  },
};
