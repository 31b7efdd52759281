export const lmsEs = {
  comingSoon: '¡Próximamente!',
  stayTuned: 'Espere Novedades',
} as const;
