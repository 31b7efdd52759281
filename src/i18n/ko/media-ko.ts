export const mediaKo = {
  addPhoto: '사진 추가',
  addVideo: '비디오 추가',
  addFile: '파일 추가',
  attachment: '첨부파일',
  camera: '카메라',
  document: '문서',
  gallery: '갤러리',
  image: '이미지',
  newImage: '새 이미지',
  video: '비디오',
  videoCamera: {
    takeVideo: '60초 비디오 촬영',
  },
} as const;
