export const scheduleFilterId = {
  filter: {
    auditor: 'Pemeriksa',
    status: 'Status',
    reportStatus: 'Status Laporan',
    reportType: 'Jenis Laporan',
    searchForSiteName: 'Cari Nama Lokasi',
    site: 'Lokasi',
    searchForAuditorName: 'Cari Nama Auditor',
    scheduleType: 'Jenis Jadwal',
    reportTypeDescription: 'Pilih jenis laporan yang ingin ditampilkan. Anda dapat memilih lebih dari satu.',
    siteDescription: 'Pilih lokasi yang ingin ditampilkan. Anda dapat memilih lebih dari satu.',
    auditorDescription: 'Pilih auditor yang ingin ditampilkan. Anda dapat memilih lebih dari satu.',
    statusDescription: 'Pilih status laporan yang ingin ditampilkan. Anda dapat memilih lebih dari satu.',
    scheduleTypeDescription: 'Pilih jenis jadwal yang ingin ditampilkan. Anda dapat memilih lebih dari satu.',
  },
  sortField: {
    status: 'Status',
    siteName: 'Nama Lokasi',
    type: 'Jenis Laporan',
    scheduleType: 'Jenis Jadwal',
  },
  viewBy: {
    status: 'Status',
    none: 'Semua',
    location: 'Lokasi',
    type: 'Jenis',
  },
  sortOrder: {
    asc: 'Menaik',
    desc: 'Menurun',
  },
  scheduleType: {
    single: 'Audit Tunggal',
    team: 'Audit Tim',
  },
} as const;
