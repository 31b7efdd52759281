export const lmsTh = {
  comingSoon: 'เร็วๆ นี้!',
  stayTuned: 'โปรดติดตาม',
} as const;
