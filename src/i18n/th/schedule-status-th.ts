// Written by scripts/dictionary.mjs.
export const scheduleStatusTh = {
  all: 'ทั้งหมด',
  completed: 'เสร็จสิ้น',
  'in-progress': 'กำลังดำเนินการ',
  'not-started': 'ยังไม่เริ่ม',
  overdue: 'เกินกำหนด',
  saved: 'บันทึกแล้ว',
  saving: 'กำลังบันทึก',
  unsaved: 'ไม่ได้บันทึก',
  pending: 'รอดำเนินการ',
  none: 'ไม่มี',
  pendingUpload: 'รอการอัปโหลด',
  sections: 'ส่วนต่างๆ',
  savedLocally: 'บันทึกไว้ในเครื่อง',
} as const;
