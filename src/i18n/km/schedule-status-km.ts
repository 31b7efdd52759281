// Written by scripts/dictionary.mjs.
export const scheduleStatusKm = {
  all: 'ទាំងអស់',
  completed: 'បានបញ្ចប់',
  'in-progress': 'កំពុងធ្វើការ',
  'not-started': 'មិនទាន់ចាប់ផ្តើម',
  overdue: 'ហួសកំណត់',
  saved: 'បានរក្សាទុក',
  saving: 'កំពុងរក្សាទុក',
  unsaved: 'មិនទាន់រក្សាទុក',
  pending: 'កំពុងរង់ចាំ',
  none: 'គ្មាន',
  pendingUpload: 'កំពុងរង់ចាំបញ្ចូល',
  sections: 'ផ្នែក',
  savedLocally: 'បានរក្សាទុកក្នុងឧបករណ៍',
} as const;
