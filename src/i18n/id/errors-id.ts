// Written by scripts/dictionary.mjs.
export const errorsId = {
  offlineMode: 'Anda Sedang Offline',
  syncAvailableOnline: 'Anda dapat menyinkronkan jawaban setelah kembali online.',
  syncFailed: 'Sinkronisasi Gagal',
  serverTrouble: 'Server kami sedang bermasalah',
  keptForLater: 'Yang Anda masukkan tetap tersimpan di perangkat ini. Silakan coba lagi nanti.',
  photosLeftOut: 'Beberapa foto tidak ditambahkan: batasnya sudah tercapai.',
  checkInternetConnection: 'Silakan periksa koneksi internet Anda, lalu coba lagi.',
  notStored: 'Perubahan terakhir Anda tidak dapat disimpan',
  freeSpace: 'Penyimpanan perangkat ini mungkin penuh. Kosongkan sebagian ruang, lalu ulangi perubahan Anda.',
  filesNotStored: 'Aplikasi tertutup sebelum semua file baru Anda tersimpan. File yang hilang: {count}. Silakan tambahkan lagi.',
  storeLost: 'Data yang tersimpan di ponsel ini tidak dapat dibaca',
  storeLostHint: 'Jawaban yang belum terkirim mungkin hilang. Periksa audit Anda, dan hubungi tim dukungan sebelum menghapus aplikasi.',
  filesNotUploaded: 'Jawaban Anda sudah tersimpan. Beberapa file tidak dapat diunggah: file tetap ada di perangkat ini dan akan dikirim pada sinkronisasi berikutnya.',
  notOpened: 'Ini tidak dapat dibuka di perangkat Anda',
} as const;
