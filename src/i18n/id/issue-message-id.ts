export const issueMessageId = {
  statusLabel: {
    open: 'Terbuka',
    resolved: 'Terselesaikan',
    blocked: 'Tidak Valid',
    'in-review': 'Dalam Tinjauan',
    'in-progress': 'Dalam Proses',
    expired: 'Kedaluwarsa',
  },
  status: {
    update: 'Mengubah status masalah dari {prevStatus:string} ke {currentStatus:string}',
  },
  create: {
    add: 'menambahkan masalah ke Pelacak Masalah',
  },
  assignedDepartment: {
    update: 'mengubah departemen yang ditugaskan menjadi {payload:string}',
    remove: 'menghapus departemen yang ditugaskan',
  },
  assignedTo: {
    update: 'mengubah auditor yang ditugaskan menjadi {payload:string}',
    default: 'Anda telah ditugaskan sebagai auditor masalah ini',
  },
  dueDate: {
    update: 'mengubah tenggat menjadi {payload:string}',
  },
  severity: {
    update: 'mengubah bendera masalah menjadi {payload:string}',
  },
  priority: {
    update: 'mengubah prioritas menjadi {payload:string}',
  },
  comment: {
    add: '{payload:string} mengomentari masalah ini',
  },
  members: {
    add: 'menambahkan {payload:string} ke anggota masalah',
    remove: 'menghapus {payload:string} dari anggota masalah',
  },
  escalation: {
    default: 'Masalah ini telah dieskalasi ke {payload:string}',
  },
  review: {
    create: 'Mengajukan permohonan persetujuan',
    cancel: 'Membatalkan permohonan persetujuan',
    approved: 'Menyetujui permohonan ini',
    approvedRequest: 'Permohonan ini telah disetujui',
    rejected: 'Menolak permohonan ini',
    rejectedRequest: 'Permohonan ini telah ditolak',
  },
  translate: {
    seeOriginal: 'Lihat Teks Asli',
    seeTranslation: 'Lihat Terjemahan',
    translationInfo: 'Terjemahan dibuat oleh AI. Harap periksa kembali komentar penting.',
    translationErrorHeader: 'Kesalahan Terjemahan',
    translationErrorDesc: 'Tidak dapat diproses. Silakan coba lagi nanti.',
  },
} as const;
