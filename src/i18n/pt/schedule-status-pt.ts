// Written by scripts/dictionary.mjs.
export const scheduleStatusPt = {
  all: 'Tudo',
  completed: 'Concluído',
  'in-progress': 'Em Andamento',
  'not-started': 'Não Iniciado',
  overdue: 'Atrasado',
  saved: 'Salvou',
  saving: 'Salvando',
  unsaved: 'Não Salvo',
  pending: 'Pendente',
  none: 'Nenhum',
  pendingUpload: 'Pendente de Upload',
  sections: 'Seções',
  savedLocally: 'Salvo Localmente',
} as const;
