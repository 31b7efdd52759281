export const scheduleTypePt = {
  adhoc: 'Ad hoc',
  scheduled: 'Agendado',
  team: 'Equipe',
} as const;
