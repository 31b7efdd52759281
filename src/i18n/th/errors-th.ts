// Written by scripts/dictionary.mjs.
export const errorsTh = {
  offlineMode: 'คุณออฟไลน์อยู่',
  syncAvailableOnline: 'คุณสามารถซิงค์คำตอบได้เมื่อกลับมาออนไลน์',
  syncFailed: 'การซิงค์ล้มเหลว',
  checkInternetConnection: 'โปรดตรวจสอบการเชื่อมต่ออินเทอร์เน็ตของคุณและลองอีกครั้ง',
  notStored: 'ไม่สามารถบันทึกการเปลี่ยนแปลงล่าสุดของคุณได้',
  freeSpace: 'อุปกรณ์นี้อาจไม่มีพื้นที่ว่างเหลือ โปรดเพิ่มพื้นที่ว่าง แล้วทำการเปลี่ยนแปลงอีกครั้ง',
} as const;
