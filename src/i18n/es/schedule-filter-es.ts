export const scheduleFilterEs = {
  filter: {
    auditor: 'Auditor',
    reportStatus: 'Estado del Informe',
    reportType: 'Tipo de Informe',
    searchForSiteName: 'Buscar por Nombre del Sitio',
    site: 'Sitio',
    status: 'Estado',
    searchForAuditorName: 'Buscar por Nombre del Auditor',
    scheduleType: 'Tipo de Programación',
    reportTypeDescription: 'Elija el tipo de informe por el que desea filtrar. Puede elegir varios.',
    siteDescription: 'Elija el sitio por el que desea filtrar. Puede elegir varios.',
    auditorDescription: 'Elija el auditor por el que desea filtrar. Puede elegir varios.',
    statusDescription: 'Elija el estado del informe por el que desea filtrar. Puede elegir varios.',
    scheduleTypeDescription: 'Elija el tipo de programación por el que desea filtrar. Puede elegir varios.',
  },
  sortField: {
    siteName: 'Nombre del Sitio',
    status: 'Estado',
    type: 'Tipo de Informe',
    scheduleType: 'Tipo de Programación',
  },
  sortOrder: {
    asc: 'Ascendente',
    desc: 'Descendente',
  },
  viewBy: {
    none: 'Todo',
    location: 'Ubicación',
    status: 'Estado',
    type: 'Tipo',
  },
  scheduleType: {
    single: 'Auditoría Individual',
    team: 'Auditoría de Equipo',
  },
} as const;
