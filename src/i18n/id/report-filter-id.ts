export const reportFilterId = {
  groupBy: {
    auditor: 'Pemeriksa',
    groupBy: 'Kelompokkan',
    none: 'Tidak Ada',
    location: 'Lokasi',
    selectOne: 'Pilih Satu Item',
  },
  filter: {
    date: 'Tanggal',
    description: 'Pilih tanggal yang ingin ditampilkan.',
  },
  sortField: {
    newestDate: 'Tanggal Terbaru',
    oldestDate: 'Tanggal Terlama',
  },
  viewBy: {
    last7days: '7 Hari Terakhir',
    last30days: '30 Hari Terakhir',
    today: 'Hari Ini',
  },
  general: {
    plsWait: 'Mohon tunggu, laporan Anda sedang dimuat.',
  },
} as const;
