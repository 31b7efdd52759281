export const scheduleTypeEn = {
  adhoc: 'Adhoc',
  scheduled: 'Scheduled',
  team: 'Team',
} as const;
