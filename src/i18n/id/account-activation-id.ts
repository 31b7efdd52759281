export const accountActivationId = {
  activateAccount: 'Aktifkan Akun',
  activationModal: {
    description1: 'Kami telah mengirim tautan verifikasi ke email Anda.',
    description2: 'Jika email tidak ada di kotak masuk, silakan periksa folder spam.',
    title: 'Aktifkan Akun Anda',
  },
  backToLogin: 'Kembali ke Login',
  enterDetails: 'Masukkan email terdaftar untuk memverifikasi akun Anda.',
  form: {
    email: {
      label: 'Alamat Email',
      placeholder: 'Masukkan alamat email',
    },
  },
  verifyAccount: 'Verifikasi Akun',
} as const;
