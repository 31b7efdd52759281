// Written by scripts/dictionary.mjs.
export const notificationId = {
  emptyNotificationDesc: 'Tidak ada pemberitahuan baru yang ditampilkan. Daftar Anda \nsudah diperbarui sepenuhnya!',
  filter: 'Filter',
  today: 'Hari Ini',
  thisWeek: 'Minggu Ini',
  older: 'Lebih Lama',
  notificationCenter: 'Pemberitahuan',
  allNotifications: 'Semua Pemberitahuan',
  read: 'Sudah Dibaca',
  unread: 'Belum Dibaca',
  filterNotification: 'Filter Pemberitahuan',
  latestNotification: '30 hari terakhir',
  emptyNotificationTitle: 'Tidak Ada Pemberitahuan',
  offlineModeNotSupportedDesc: 'Fitur ini tidak didukung dalam mode offline. Silakan sambungkan ke internet untuk membuka Pemberitahuan.',
  offlineModeNotSupportedTitle: 'Mode Offline Tidak Didukung',
} as const;
