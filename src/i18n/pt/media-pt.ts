export const mediaPt = {
  addPhoto: 'Adicionar Foto',
  addVideo: 'Adicionar Vídeo',
  addFile: 'Adicionar Arquivo',
  attachment: 'Anexo',
  camera: 'Câmera',
  document: 'Documento',
  gallery: 'Galeria',
  image: 'Imagem',
  newImage: 'Nova Imagem',
  video: 'Vídeo',
  videoCamera: {
    takeVideo: 'Gravar um vídeo de 60 segundos',
  },
} as const;
