// Written by scripts/dictionary.mjs.
export const scheduleStatusId = {
  'not-started': 'Belum Dimulai',
  'in-progress': 'Sedang Berlangsung',
  completed: 'Selesai',
  overdue: 'Terlambat',
  pendingUpload: 'Menunggu Unggah',
  all: 'Semua',
  saved: 'Tersimpan',
  saving: 'Menyimpan',
  unsaved: 'Belum Disimpan',
  pending: 'Tertunda',
  none: 'Tidak Ada',
  sections: 'Bagian',
  savedLocally: 'Tersimpan di Perangkat',
} as const;
