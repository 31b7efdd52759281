export const mediaTh = {
  attachment: 'ไฟล์แนบ',
  image: 'รูปภาพ',
  video: 'วิดีโอ',
  document: 'เอกสาร',
  camera: 'กล้อง',
  addPhoto: 'เพิ่มรูปภาพ',
  addVideo: 'เพิ่มวิดีโอ',
  addFile: 'เพิ่มไฟล์',
  gallery: 'แกลเลอรี',
  newImage: 'รูปภาพใหม่',
  videoCamera: {
    takeVideo: 'ถ่ายวิดีโอ 60 วินาที',
  },
} as const;
