export const lmsKm = {
  comingSoon: 'មកឆាប់ៗនេះ!',
  stayTuned: 'សូមតាមដាន',
} as const;
