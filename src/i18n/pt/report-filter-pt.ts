export const reportFilterPt = {
  filter: {
    date: 'Data',
    description: 'Escolha a data que deseja filtrar.',
  },
  sortField: {
    newestDate: 'Data mais recente',
    oldestDate: 'Data mais antiga',
  },
  viewBy: {
    last7days: 'Últimos 7 dias',
    last30days: 'Últimos 30 dias',
    today: 'Hoje',
  },
  groupBy: {
    groupBy: 'Agrupar Por',
    none: 'Nenhum',
    location: 'Localização',
    auditor: 'Auditor',
    selectOne: 'Selecione um item',
  },
  general: {
    plsWait: 'Aguarde enquanto buscamos seus relatórios.',
  },
} as const;
