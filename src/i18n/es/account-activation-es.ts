export const accountActivationEs = {
  activateAccount: 'Activar Cuenta',
  activationModal: {
    description1: 'Le enviamos un enlace de verificación por correo electrónico.',
    description2: 'Si no encuentra el mensaje en su bandeja de entrada, revise la carpeta de correo no deseado.',
    title: 'Active su Cuenta',
  },
  backToLogin: 'Volver al Inicio de Sesión',
  enterDetails: 'Ingrese su correo registrado para verificar su cuenta.',
  form: {
    email: {
      label: 'Correo Electrónico',
      placeholder: 'Ingrese su correo electrónico',
    },
  },
  verifyAccount: 'Verificar Cuenta',
} as const;
