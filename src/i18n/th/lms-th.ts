// Written by scripts/dictionary.mjs.
export const lmsTh = {
  comingSoon: 'เร็วๆ นี้!',
  stayTuned: 'โปรดติดตาม',
} as const;
