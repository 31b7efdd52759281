export const scheduleTypeId = {
  adhoc: 'Adhoc',
  scheduled: 'Terjadwal',
  team: 'Tim',
} as const;
