export const validationEs = {
  invalidEmail: 'Ingrese un correo electrónico válido.',
  invalidPassword: 'Ingrese su contraseña',
} as const;
