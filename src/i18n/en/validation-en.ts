export const validationEn = {
  invalidEmail: 'Please enter a valid email.',
  invalidPassword: 'Please enter your password',
} as const;
