export const scheduleFilterKm = {
  filter: {
    reportStatus: 'ស្ថានភាពរបាយការណ៍',
    reportType: 'ប្រភេទរបាយការណ៍',
    reportTypeDescription: 'ជ្រើសរើសប្រភេទរបាយការណ៍ដែលអ្នកចង់តម្រង ហើយអ្នកអាចជ្រើសប្រភេទច្រើនបាន។',
    searchForSiteName: 'ស្វែងរកតាមឈ្មោះតំបន់',
    site: 'តំបន់',
    siteDescription: 'ជ្រើសរើសតំបន់ដែលអ្នកចង់តម្រង ហើយអ្នកអាចជ្រើសតំបន់\u200bច្រើនបាន។',
    auditor: 'អ្នកត្រួតពិនិត្យ',
    auditorDescription: 'ជ្រើសរើសអ្នកត្រួតពិនិត្យដែលអ្នកចង់តម្រង ហើយអ្នកអាចជ្រើសរើសច្រើននាក់បាន។',
    status: 'ស្ថានភាព',
    statusDescription: 'ជ្រើសរើសស្ថានភាពរបាយការណ៍ដែលអ្នកចង់ចម្រាញ់ ហើយអ្នកអាចជ្រើសរើសស្ថានភាពជាច្រើន។',
    searchForAuditorName: 'ស្វែងរកតាមឈ្មោះអ្នកត្រួតពិនិត្យ',
    scheduleType: 'ប្រភេទកាលវិភាគ',
    scheduleTypeDescription: 'ជ្រើសរើសប្រភេទកាលវិភាគដែលអ្នកចង់ចម្រាញ់ ហើយអ្នកអាចជ្រើសរើសប្រភេទច្រើន។',
  },
  sortField: {
    siteName: 'ឈ្មោះតំបន់',
    status: 'ស្ថានភាព',
    type: 'ប្រភេទរបាយការណ៍',
    scheduleType: 'ប្រភេទកាលវិភាគ',
  },
  sortOrder: {
    asc: 'កំណត់តាមលំដាប់កើនឡើង',
    desc: 'កំណត់តាមលំដាប់ថយចុះ',
  },
  viewBy: {
    none: 'ទាំងអស់',
    location: 'ទីតាំង',
    status: 'ស្ថានភាព',
    type: 'ប្រភេទ',
  },
  scheduleType: {
    single: 'ការត្រួតពិនិត្យតែមួយ',
    team: 'ការត្រួតពិនិត្យជាក្រុម',
  },
} as const;
