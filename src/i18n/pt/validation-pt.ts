export const validationPt = {
  invalidEmail: 'Por favor, insira um email válido.',
  invalidPassword: 'Por favor, insira sua senha',
} as const;
