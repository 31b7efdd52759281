export const reportFilterKm = {
  filter: {
    date: 'កាលបរិច្ឆេទ',
    description: 'ជ្រើសរើសកាលបរិច្ឆេទដែលអ្នកចង់តម្រង។',
  },
  sortField: {
    newestDate: 'កាលបរិច្ឆេទថ្មីបំផុត',
    oldestDate: 'កាលបរិច្ឆេទចាស់បំផុត',
  },
  viewBy: {
    last7days: '៧ ថ្ងៃចុងក្រោយ',
    last30days: '៣០ ថ្ងៃចុងក្រោយ',
    today: 'ថ្ងៃនេះ',
  },
  groupBy: {
    groupBy: 'ក្រុមតាម',
    none: 'គ្មាន',
    location: 'ទីតាំង',
    auditor: 'អ្នកត្រួតពិនិត្យ',
    selectOne: 'ជ្រើសរើសវត្ថុ១',
  },
  general: {
    plsWait: 'សូមរង់ចាំ ខណៈពេលដែលយើងកំពុងទាញយករបាយការណ៍របស់អ្នក',
  },
} as const;
