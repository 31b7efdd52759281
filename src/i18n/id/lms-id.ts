export const lmsId = {
  comingSoon: 'Segera Hadir!',
  stayTuned: 'Nantikan Kabar Kami',
} as const;
