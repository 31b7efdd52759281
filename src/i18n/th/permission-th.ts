export const permissionTh = {
  permission: {
    title: 'การอนุญาต {type:string}',
    description: 'โปรดเปิดใช้งานการอนุญาต {type:string} สำหรับ Tavelo ในการตั้งค่าแอปของคุณ',
    openSettings: 'เปิดการตั้งค่า',
    skip: 'ข้าม',
    notAvailableOffline: 'ไม่สามารถใช้งานได้ออฟไลน์',
    checkConnection: 'ฟีเจอร์นี้ไม่สามารถใช้งานได้ออฟไลน์ โปรดปิดโหมดออฟไลน์และตรวจสอบการเชื่อมต่ออินเทอร์เน็ตของคุณเพื่อใช้งานฟีเจอร์นี้',
  },
} as const;
