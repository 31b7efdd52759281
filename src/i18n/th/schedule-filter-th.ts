export const scheduleFilterTh = {
  filter: {
    reportStatus: 'สถานะรายงาน',
    reportType: 'ประเภทรายงาน',
    reportTypeDescription: 'เลือกประเภทรายงานที่คุณต้องการกรอง และคุณสามารถเลือกหลายประเภท',
    searchForSiteName: 'ค้นหาตามชื่อที่ตั้ง',
    site: 'ที่ตั้ง',
    siteDescription: 'เลือกที่ตั้งที่คุณต้องการกรอง และคุณสามารถเลือกหลายที่',
    status: 'สถานะ',
    statusDescription: 'เลือกสถานะรายงานที่คุณต้องการกรอง และคุณสามารถเลือกหลายสถานะได้',
    auditor: 'ผู้ตรวจสอบ',
    auditorDescription: 'เลือกผู้ตรวจสอบที่คุณต้องการกรอง และคุณสามารถเลือกผู้ตรวจสอบหลายคนได้',
    searchForAuditorName: 'ค้นหาตามชื่อผู้ตรวจสอบ',
    scheduleType: 'ประเภทกำหนดการ',
    scheduleTypeDescription: 'เลือกประเภทกำหนดการที่คุณต้องการกรอง และคุณสามารถเลือกหลายประเภทได้',
  },
  sortField: {
    siteName: 'ชื่อไซต์',
    status: 'สถานะ',
    type: 'ประเภทรายงาน',
    scheduleType: 'ประเภทกำหนดการ',
  },
  sortOrder: {
    asc: 'เรียงลำดับจากน้อยไปมาก',
    desc: 'เรียงลำดับจากมากไปน้อย',
  },
  viewBy: {
    none: 'ทั้งหมด',
    location: 'สถานที่',
    status: 'สถานะ',
    type: 'ประเภท',
  },
  scheduleType: {
    single: 'การตรวจสอบเดี่ยว',
    team: 'การตรวจสอบเป็นทีม',
  },
} as const;
