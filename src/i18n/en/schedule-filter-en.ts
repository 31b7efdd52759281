export const scheduleFilterEn = {
  filter: {
    reportStatus: 'Report Status',
    reportType: 'Report Type',
    searchForSiteName: 'Search By Site Name',
    site: 'Site',
    auditor: 'Auditor',
    status: 'Status',
    searchForAuditorName: 'Search By Auditor Name',
    scheduleType: 'Schedule Type',
    reportTypeDescription: 'Pick the report type you want to filter, and you can opt for multiple types.',
    siteDescription: 'Pick the site you want to filter, and you can opt for multiple sites.',
    auditorDescription: 'Pick the auditor you want to filter, and you can opt for multiple auditors.',
    statusDescription: 'Pick the report status you want to filter, and you can opt for multiple statuses.',
    scheduleTypeDescription: 'Pick the schedule type you want to filter, and you can opt for multiple types.',
  },
  sortField: {
    siteName: 'Site Name',
    status: 'Status',
    type: 'Report Type',
    scheduleType: 'Schedule Type',
  },
  sortOrder: {
    asc: 'Ascending',
    desc: 'Descending',
  },
  viewBy: {
    none: 'All',
    location: 'Location',
    status: 'Status',
    type: 'Type',
  },
  scheduleType: {
    single: 'Single Audit',
    team: 'Team Audit',
  },
} as const;
