// Written by scripts/dictionary.mjs.
export const notificationKm = {
  today: 'ថ្ងៃនេះ',
  thisWeek: 'សប្តាហ៍នេះ។',
  older: 'ចាស់ជាង',
  notificationCenter: 'ការជូនដំណឹង',
  allNotifications: 'ការជូនដំណឹងទាំងអស់។',
  read: 'បានអាន',
  unread: 'មិនទាន់អាន',
  filterNotification: 'តម្រងការជូនដំណឹង',
  latestNotification: '30 ថ្ងៃចុងក្រោយ',
  filter: 'តម្រង',
  emptyNotificationTitle: 'មិនមានការជូនដំណឹងទេ',
  emptyNotificationDesc: 'មិនមានការជូនដំណឹងថ្មីៗសម្រាប់បង្ហាញ។ បញ្ជីរបស់អ្នក \nបានធ្វើឱ្យទាន់សម័យពេញលេញហើយ!',
  offlineModeNotSupportedDesc: 'មុខងារនេះមិនអាចប្រើក្នុងម៉ូដក្រៅបណ្តាញបានទេ សូមភ្ជាប់អ៊ីនធឺណិតដើម្បីមើលការជូនដំណឹង។',
  offlineModeNotSupportedTitle: 'មិនអាចប្រើក្នុងម៉ូដក្រៅបណ្តាញ',
} as const;
