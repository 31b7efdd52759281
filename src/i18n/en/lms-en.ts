export const lmsEn = {
  comingSoon: 'Coming Soon!',
  stayTuned: 'Stay Tuned',
} as const;
