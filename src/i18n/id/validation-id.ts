export const validationId = {
  invalidEmail: 'Silakan masukkan email yang valid.',
  invalidPassword: 'Silakan masukkan kata sandi Anda',
} as const;
