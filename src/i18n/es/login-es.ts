export const loginEs = {
  enterDetails: 'Ingrese sus datos para iniciar sesión.',
  footer: {
    activateAccount: 'Activar Cuenta',
    contactUs: 'Contáctenos',
    firstTime: '¿Es su primera vez?',
    needHelp: '¿Necesita ayuda?',
  },
  forgotPassword: '¿Olvidó su contraseña?',
  form: {
    email: {
      label: 'Correo Electrónico/ID de Usuario',
      placeholder: 'Ingrese su correo o ID de usuario',
    },
    password: {
      label: 'Contraseña',
      placeholder: 'Ingrese su contraseña',
    },
  },
  login: 'Iniciar Sesión',
  openWhatsappError: {
    message: 'Compruebe que WhatsApp esté instalado o escriba a ' + process.env.EXPO_PUBLIC_SUPPORT_EMAIL,
    title: 'No se pudo abrir el enlace de WhatsApp',
  },
  startJourney: 'Comience con nosotros.',
  error: {
    unknown: 'Error Desconocido',
    'wrong-password': 'Contraseña incorrecta. Compruebe que la haya escrito bien.',
    'user-not-found': 'Usuario no encontrado. Compruebe que haya escrito bien su correo electrónico.',
    'too-many-request': 'Demasiados intentos fallidos de inicio de sesión. El acceso a esta cuenta se desactivó temporalmente. Restablezca su contraseña o inténtelo de nuevo más tarde',
    reLogin: 'Inicie sesión de nuevo',
    loginToAccess: 'Debe iniciar sesión para acceder a esta página',
    failedReset: 'No se pudo restablecer la contraseña.',
    tryAgainLater: 'Inténtelo de nuevo más tarde.',
    deviceInfoUnavailable: 'La información del dispositivo no está disponible.',
    failedLogin: 'No se pudo iniciar sesión',
    tokenNotFound: 'Token no encontrado',
    userNotFound: 'Usuario no encontrado',
    installWhatsapp: 'Asegúrese de tener WhatsApp instalado en su dispositivo.',
    invalidUserId: 'ID de usuario no encontrado o no válido',
  },
  multipleDevices: {
    title: 'Sesión en Otro Dispositivo',
    description: 'Su cuenta ya tiene una sesión abierta en otro dispositivo. Si inicia sesión aquí, la otra se cerrará. ¿Desea continuar?',
    sessionEnded: 'Se inició sesión en su cuenta desde otro dispositivo. Por eso, su sesión en este dispositivo se cerró automáticamente.',
    securityWarning: 'Si no fue usted, cambie su contraseña de inmediato y revise si hay actividad no autorizada en su cuenta.',
  },
} as const;
