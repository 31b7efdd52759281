export const scheduleTypeEs = {
  adhoc: 'Ad hoc',
  scheduled: 'Programado',
  team: 'Equipo',
} as const;
