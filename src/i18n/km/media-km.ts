export const mediaKm = {
  addFile: 'បន្ថែមឯកសារ',
  addPhoto: 'បន្ថែមរូបថត',
  addVideo: 'បន្ថែមវីដេអូ',
  attachment: 'ឯកសារភ្ជាប់',
  camera: 'កាមេរ៉ា',
  document: 'ឯកសារ',
  gallery: 'វិចិត្រសាល',
  image: 'រូបភាព',
  newImage: 'រូបភាពថ្មី',
  video: 'វីដេអូ',
  videoCamera: {
    takeVideo: 'ថតវីដេអូ 60 វិនាទី',
  },
} as const;
