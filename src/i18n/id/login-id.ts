export const loginId = {
  login: 'Masuk',
  enterDetails: 'Masukkan data Anda untuk masuk ke akun.',
  footer: {
    activateAccount: 'Aktifkan Akun',
    contactUs: 'Hubungi Kami',
    firstTime: 'Pengguna baru?',
    needHelp: 'Butuh bantuan?',
  },
  forgotPassword: 'Lupa kata sandi?',
  form: {
    email: {
      label: 'Alamat Email/ID Pengguna',
      placeholder: 'Masukkan email atau ID pengguna',
    },
    password: {
      label: 'Kata Sandi',
      placeholder: 'Masukkan kata sandi',
    },
  },
  openWhatsappError: {
    message: 'Silakan periksa apakah WhatsApp sudah terpasang atau kirim email ke ' + process.env.EXPO_PUBLIC_SUPPORT_EMAIL,
    title: 'Gagal membuka tautan WhatsApp',
  },
  startJourney: 'Mulai bersama kami.',
  error: {
    unknown: 'Kesalahan Tidak Dikenal',
    'wrong-password': 'Kata sandi salah. Pastikan Anda memasukkan kata sandi yang benar.',
    'user-not-found': 'Pengguna tidak ditemukan. Pastikan Anda memasukkan alamat email yang benar.',
    'too-many-request': 'Terlalu banyak percobaan login yang gagal. Akses ke akun ini dinonaktifkan sementara. Anda dapat mengatur ulang kata sandi atau mencoba login lagi nanti.',
    reLogin: 'Silakan login kembali',
    loginToAccess: 'Anda perlu login untuk membuka halaman ini',
    failedReset: 'Gagal mengatur ulang kata sandi.',
    tryAgainLater: 'Silakan coba lagi nanti.',
    deviceInfoUnavailable: 'Info perangkat tidak tersedia.',
    failedLogin: 'Gagal login',
    tokenNotFound: 'Token tidak ditemukan',
    userNotFound: 'Pengguna tidak ditemukan',
    installWhatsapp: 'Pastikan WhatsApp sudah terpasang di perangkat Anda',
    invalidUserId: 'ID pengguna tidak ditemukan atau tidak valid',
  },
  multipleDevices: {
    title: 'Login di Beberapa Perangkat',
    description: 'Akun Anda sedang login di perangkat lain. Jika Anda login di sini, sesi di perangkat lain itu akan diakhiri. Lanjutkan?',
    sessionEnded: 'Akun Anda telah login di perangkat lain. Karena itu, sesi Anda di perangkat ini diakhiri secara otomatis.',
    securityWarning: 'Jika ini bukan tindakan Anda, segera ganti kata sandi dan periksa aktivitas akun Anda.',
  },
} as const;
