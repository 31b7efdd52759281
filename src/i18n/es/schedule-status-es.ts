// Written by scripts/dictionary.mjs.
export const scheduleStatusEs = {
  'not-started': 'No Iniciado',
  'in-progress': 'En Progreso',
  completed: 'Completado',
  overdue: 'Atrasado',
  pendingUpload: 'Pendiente de Subida',
  all: 'Todos',
  saved: 'Guardado',
  saving: 'Guardando',
  unsaved: 'Sin Guardar',
  pending: 'Pendiente',
  none: 'Ninguno',
  sections: 'de Secciones',
  savedLocally: 'Guardado Localmente',
} as const;
