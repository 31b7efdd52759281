export const forgotPasswordEs = {
  backToLogin: 'Volver al Inicio de Sesión',
  emailSent: {
    description1: 'Le enviamos por correo electrónico un enlace para restablecer su contraseña.',
    description2: 'Si no encuentra el mensaje en su bandeja de entrada, revise la carpeta de correo no deseado.',
    title: 'Restablecer Contraseña',
  },
  forgotDescription: 'Parece que olvidó su contraseña. ¡No se preocupe! Ingrese el correo asociado a su cuenta para solicitar el restablecimiento de su contraseña.',
  forgotPassword: '¿Olvidó su Contraseña?',
  form: {
    email: {
      label: 'Correo Electrónico',
      placeholder: 'Ingrese su correo electrónico',
    },
  },
  getResetLink: 'Recibir Enlace',
} as const;
