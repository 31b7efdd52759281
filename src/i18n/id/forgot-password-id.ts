export const forgotPasswordId = {
  forgotPassword: 'Lupa Kata Sandi?',
  backToLogin: 'Kembali ke Login',
  emailSent: {
    description1: 'Kami telah mengirim tautan untuk mengatur ulang kata sandi ke email Anda.',
    description2: 'Jika email tidak ada di kotak masuk, silakan periksa folder spam.',
    title: 'Atur Ulang Kata Sandi',
  },
  forgotDescription: 'Lupa kata sandi? Jangan khawatir! Masukkan email akun Anda untuk meminta pengaturan ulang kata sandi.',
  form: {
    email: {
      label: 'Alamat Email',
      placeholder: 'Masukkan alamat email',
    },
  },
  getResetLink: 'Kirim Tautan',
} as const;
