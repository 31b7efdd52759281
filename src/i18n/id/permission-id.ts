export const permissionId = {
  permission: {
    title: 'IZIN {type:string}',
    description: 'Silakan aktifkan IZIN {type:string} untuk Tavelo di Pengaturan Aplikasi Anda.',
    openSettings: 'Buka Pengaturan',
    skip: 'Lewati',
    notAvailableOffline: 'Tidak Tersedia Saat Offline',
    checkConnection: 'Fitur ini tidak tersedia saat offline. Silakan nonaktifkan mode offline dan periksa koneksi internet Anda.',
  },
} as const;
