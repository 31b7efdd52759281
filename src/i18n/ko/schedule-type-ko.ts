export const scheduleTypeKo = {
  adhoc: '애드혹',
  scheduled: '예약됨',
  team: '팀',
} as const;
