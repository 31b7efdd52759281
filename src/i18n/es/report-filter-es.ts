export const reportFilterEs = {
  filter: {
    date: 'Fecha',
    description: 'Elija la fecha por la que desea filtrar.',
  },
  sortField: {
    newestDate: 'Fecha Más Reciente',
    oldestDate: 'Fecha Más Antigua',
  },
  viewBy: {
    last7days: 'Últimos 7 Días',
    last30days: 'Últimos 30 Días',
    today: 'Hoy',
  },
  groupBy: {
    groupBy: 'Agrupar por',
    none: 'Ninguno',
    location: 'Ubicación',
    auditor: 'Auditor',
    selectOne: 'Elija una Opción',
  },
  general: {
    plsWait: 'Espere mientras obtenemos sus informes',
  },
} as const;
