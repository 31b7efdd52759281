export const reportFilterTh = {
  filter: {
    date: 'วันที่',
    description: 'เลือกวันที่คุณต้องการกรอง',
  },
  sortField: {
    newestDate: 'วันที่ล่าสุด',
    oldestDate: 'วันที่เก่าที่สุด',
  },
  viewBy: {
    last7days: '7 วันที่ผ่านมา',
    last30days: '30 วันที่ผ่านมา',
    today: 'วันนี้',
  },
  groupBy: {
    groupBy: 'จัดกลุ่มตาม',
    none: 'ไม่มี',
    location: 'สถานที่',
    auditor: 'ผู้ตรวจสอบ',
    selectOne: 'เลือกหนึ่งรายการ',
  },
  general: {
    plsWait: 'โปรดรอสักครู่ขณะเราดึงรายงานของคุณ',
  },
} as const;
