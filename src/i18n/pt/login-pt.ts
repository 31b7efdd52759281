export const loginPt = {
  enterDetails: 'Insira seus detalhes para acessar sua conta.',
  footer: {
    activateAccount: 'Ativar Conta',
    contactUs: 'Fale Conosco',
    firstTime: 'Primeira vez?',
    needHelp: 'Precisa de ajuda?',
  },
  forgotPassword: 'Esqueceu a senha?',
  form: {
    email: {
      label: 'Endereço de Email/ID de Usuário',
      placeholder: 'Insira o endereço de email ou ID de usuário',
    },
    password: {
      label: 'Senha',
      placeholder: 'Insira a senha',
    },
  },
  login: 'Entrar',
  openWhatsappError: {
    message: 'Por favor, verifique se o WhatsApp já está instalado ou envie um email para ' + process.env.EXPO_PUBLIC_SUPPORT_EMAIL,
    title: 'Erro ao abrir o link do WhatsApp',
  },
  startJourney: 'Comece sua jornada conosco.',
  error: {
    unknown: 'Erro desconhecido',
    'wrong-password': 'Senha incorreta. Certifique-se de ter inserido a senha correta.',
    'user-not-found': 'Usuário não encontrado. Certifique-se de ter inserido o endereço de e-mail correto.',
    'too-many-request': 'Muitas tentativas de login falharam. O acesso a esta conta foi desativado temporariamente, você pode redefinir sua senha ou tentar fazer login novamente mais tarde.',
    reLogin: 'Por favor, faça login novamente',
    loginToAccess: 'Você precisa fazer login para acessar esta página',
    failedReset: 'Falha ao redefinir a senha.',
    tryAgainLater: 'Tente novamente mais tarde.',
    deviceInfoUnavailable: 'Informações do dispositivo não disponíveis.',
    failedLogin: 'Falha ao efetuar login',
    tokenNotFound: 'Token não encontrado',
    userNotFound: 'Usuário não encontrado',
    invalidUserId: 'ID de usuário não encontrado ou ID de usuário inválido',
    installWhatsapp: 'Certifique-se de que o WhatsApp está instalado no seu dispositivo.',
  },
  multipleDevices: {
    title: 'Login em Múltiplos Dispositivos',
    description: 'Sua conta já está conectada em outro dispositivo. Se você entrar aqui, a outra sessão será encerrada. Deseja continuar?',
    sessionEnded: 'Sua conta foi acessada em outro dispositivo. Como resultado, sua sessão neste dispositivo foi encerrada automaticamente.',
    securityWarning: 'Se essa ação não foi iniciada por você, altere sua senha imediatamente e verifique a atividade da conta para possíveis usos não autorizados.',
  },
} as const;
