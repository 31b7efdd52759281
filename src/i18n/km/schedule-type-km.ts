export const scheduleTypeKm = {
  adhoc: 'ក្រៅកាលវិភាគ',
  scheduled: 'តាមកាលវិភាគ',
  team: 'ក្រុម',
} as const;
