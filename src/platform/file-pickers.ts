import { getDocumentAsync } from 'expo-document-picker';
import { launchImageLibraryAsync, UIImagePickerPreferredAssetRepresentationMode } from 'expo-image-picker';

import { type FilePickers } from './contracts';

const lastPart = (uri: string) => uri.slice(uri.lastIndexOf('/') + 1);

export const filePickers: FilePickers = {
  async pickMedia({ kinds, limit }) {
    const { assets } = await launchImageLibraryAsync({
      mediaTypes: kinds,
      allowsMultipleSelection: limit > 1,
      selectionLimit: limit,
      orderedSelection: true,
      quality: 1,
      // Otherwise an iPhone gives its own kinds, HEIC and HEVC, which few others show.
      preferredAssetRepresentationMode: UIImagePickerPreferredAssetRepresentationMode.Compatible,
    });
    return (assets ?? []).map(({ uri, fileName, type, mimeType, fileSize }) => ({
      uri,
      name: fileName ?? lastPart(uri),
      isImage: type !== 'video',
      type: mimeType,
      size: fileSize,
    }));
  },
  async pickDocuments({ isMultiple }) {
    const { assets } = await getDocumentAsync({ type: '*/*', copyToCacheDirectory: true, multiple: isMultiple });
    return (assets ?? []).map(({ uri, name, mimeType, size }) => ({
      uri,
      name,
      isImage: mimeType?.startsWith('image/') ?? false,
      type: mimeType,
      size,
    }));
  },
};
