export const mediaEs = {
  addPhoto: 'Agregar Foto',
  addVideo: 'Agregar Video',
  addFile: 'Agregar Archivo',
  attachment: 'Adjunto',
  camera: 'Cámara',
  document: 'Documento',
  gallery: 'Galería',
  image: 'Imagen',
  newImage: 'Nueva Imagen',
  video: 'Video',
  videoCamera: {
    takeVideo: 'Grabe un video de 60 segundos',
  },
} as const;
