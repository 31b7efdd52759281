export const mediaEn = {
  addPhoto: 'Add Photo',
  addVideo: 'Add Video',
  addFile: 'Add File',
  attachment: 'Attachment',
  camera: 'Camera',
  document: 'Document',
  gallery: 'Gallery',
  image: 'Image',
  newImage: 'New Image',
  video: 'Video',
  videoCamera: {
    takeVideo: 'Take a 60-second video',
  },
} as const;
