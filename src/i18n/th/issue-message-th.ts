export const issueMessageTh = {
  create: {
    add: 'เพิ่มปัญหาลงในระบบติดตามปัญหา',
  },
  assignedDepartment: {
    update: 'เปลี่ยนแผนกที่ได้รับมอบหมายเป็น {payload:string}',
    remove: 'ลบแผนกที่ได้รับมอบหมาย',
  },
  assignedTo: {
    update: 'เปลี่ยนผู้ตรวจสอบที่ได้รับมอบหมายเป็น {payload:string}',
    default: 'คุณได้รับมอบหมายให้เป็นผู้ตรวจสอบปัญหานี้',
  },
  dueDate: {
    update: 'เปลี่ยนวันครบกำหนดเป็น {payload:string}',
  },
  severity: {
    update: 'เปลี่ยนระดับความร้ายแรงของปัญหาเป็น {payload:string}',
  },
  priority: {
    update: 'เปลี่ยนลำดับความสำคัญเป็น {payload:string}',
  },
  status: {
    update: 'เปลี่ยนสถานะปัญหาจาก {prevStatus:string} เป็น {currentStatus:string}',
  },
  comment: {
    add: '{payload:string} แสดงความคิดเห็นเกี่ยวกับปัญหา',
  },
  members: {
    add: 'เพิ่ม {payload:string} เข้าสู่สมาชิกปัญหา',
    remove: 'ลบ {payload:string} ออกจากสมาชิกปัญหา',
  },
  escalation: {
    default: 'ปัญหานี้ได้ถูกเลื่อนขั้นไปยัง {payload:string}',
  },
  statusLabel: {
    open: 'เปิด',
    resolved: 'แก้ไขแล้ว',
    expired: 'หมดอายุ',
    blocked: 'ไม่ถูกต้อง',
    'in-review': 'อยู่ระหว่างการตรวจสอบ',
    'in-progress': 'กำลังดำเนินการ',
  },
  review: {
    create: 'ได้ยื่นคำร้องขออนุมัติ',
    cancel: 'ได้ยกเลิกคำร้องขออนุมัติ',
    approved: 'คำร้องนี้ได้รับการอนุมัติแล้ว',
    approvedRequest: 'คำร้องนี้ได้รับการอนุมัติแล้ว',
    rejected: 'คำร้องนี้ถูกปฏิเสธ',
    rejectedRequest: 'คำร้องนี้ถูกปฏิเสธ',
  },
  translate: {
    seeOriginal: 'ดูต้นฉบับ',
    seeTranslation: 'ดูคำแปล',
    translationInfo: 'การแปลถูกสร้างขึ้นโดย AI โปรดตรวจสอบความคิดเห็นที่สำคัญ',
    translationErrorHeader: 'ข้อผิดพลาดในการแปล',
    translationErrorDesc: 'ไม่สามารถประมวลผลได้ โปรดลองอีกครั้งภายหลัง',
  },
} as const;
