export const scheduleFilterPt = {
  filter: {
    reportStatus: 'Status do Relatório',
    reportType: 'Tipo de Relatório',
    reportTypeDescription: 'Escolha o tipo de relatório que deseja filtrar e você pode optar por vários tipos.',
    searchForSiteName: 'Pesquisar por Nome do Local',
    site: 'Local',
    siteDescription: 'Escolha o local que deseja filtrar e você pode optar por vários locais.',
    status: 'Status',
    statusDescription: 'Selecione o status do relatório que deseja filtrar, e você pode optar por vários status.',
    auditor: 'Auditor',
    auditorDescription: 'Selecione o auditor que deseja filtrar, e você pode optar por vários auditores.',
    searchForAuditorName: 'Pesquisar pelo nome do auditor',
    scheduleType: 'Tipo de Agendamento',
    scheduleTypeDescription: 'Selecione o tipo de agendamento que deseja filtrar, e você pode optar por vários tipos.',
  },
  sortField: {
    siteName: 'Nome do Local',
    status: 'Estado',
    type: 'Tipo de Relatório',
    scheduleType: 'Tipo de Agendamento',
  },
  sortOrder: {
    asc: 'Ascendente',
    desc: 'Descendente',
  },
  viewBy: {
    none: 'Todos',
    location: 'Localização',
    status: 'Estado',
    type: 'Tipo',
  },
  scheduleType: {
    single: 'Auditoria Individual',
    team: 'Auditoria em Equipe',
  },
} as const;
