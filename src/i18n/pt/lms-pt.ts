export const lmsPt = {
  comingSoon: 'Em breve!',
  stayTuned: 'Fique atento',
} as const;
