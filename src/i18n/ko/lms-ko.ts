export const lmsKo = {
  comingSoon: '곧 출시됩니다!',
  stayTuned: '계속 지켜봐 주세요',
} as const;
