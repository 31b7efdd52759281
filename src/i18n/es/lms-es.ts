// Written by scripts/dictionary.mjs.
export const lmsEs = {
  comingSoon: '¡Próximamente!',
  stayTuned: 'Espere Novedades',
} as const;
