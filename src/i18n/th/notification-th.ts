// Written by scripts/dictionary.mjs.
export const notificationTh = {
  today: 'วันนี้',
  thisWeek: 'สัปดาห์นี้',
  older: 'ก่อนหน้านี้',
  notificationCenter: 'การแจ้งเตือน',
  allNotifications: 'การแจ้งเตือนทั้งหมด',
  read: 'อ่านแล้ว',
  unread: 'ยังไม่ได้อ่าน',
  filterNotification: 'กรองการแจ้งเตือน',
  latestNotification: '30 วันล่าสุด',
  filter: 'กรอง',
  emptyNotificationTitle: 'ไม่พบการแจ้งเตือน',
  emptyNotificationDesc: 'ไม่มีการแจ้งเตือนใหม่ที่จะแสดง รายการของคุณ \nได้รับการอัปเดตอย่างสมบูรณ์แล้ว!',
  offlineModeNotSupportedDesc: 'ฟังก์ชันนี้ไม่รองรับในโหมดออฟไลน์ โปรดเชื่อมต่อกับอินเทอร์เน็ตเพื่อเข้าถึงการแจ้งเตือน',
  offlineModeNotSupportedTitle: 'โหมดออฟไลน์ไม่รองรับ',
} as const;
