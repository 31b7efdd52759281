export const reportFilterEn = {
  filter: {
    date: 'Date',
    description: 'Pick the date you want to filter.',
  },
  sortField: {
    newestDate: 'Newest Date',
    oldestDate: 'Oldest Date',
  },
  viewBy: {
    last7days: 'Last 7 Days',
    last30days: 'Last 30 Days',
    today: 'Today',
  },
  groupBy: {
    groupBy: 'Group By',
    none: 'None',
    location: 'Location',
    auditor: 'Auditor',
    selectOne: 'Select One Item',
  },
  general: {
    plsWait: 'Please wait while we fetch your reports',
  },
} as const;
