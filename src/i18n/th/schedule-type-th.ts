export const scheduleTypeTh = {
  adhoc: 'เฉพาะกิจ',
  scheduled: 'ตามกำหนดเวลา',
  team: 'ทีม',
} as const;
