export const mediaId = {
  video: 'Video',
  addPhoto: 'Tambah Foto',
  addVideo: 'Tambah Video',
  addFile: 'Tambah File',
  attachment: 'Lampiran',
  camera: 'Kamera',
  document: 'Dokumen',
  gallery: 'Galeri',
  image: 'Gambar',
  newImage: 'Gambar Baru',
  videoCamera: {
    takeVideo: 'Rekam video 60 detik',
  },
} as const;
