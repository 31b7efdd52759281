export const accountActivationPt = {
  activateAccount: 'Ativar Conta',
  activationModal: {
    description1: 'Enviamos um link de verificação para o seu email.',
    description2: 'Se você não encontrar o email na sua caixa de entrada, verifique a pasta de spam.',
    title: 'Ative Sua Conta',
  },
  backToLogin: 'Voltar ao Login',
  enterDetails: 'Insira o email registrado para verificar sua conta.',
  form: {
    email: {
      label: 'Endereço de email',
      placeholder: 'Insira o endereço de email',
    },
  },
  verifyAccount: 'Verificar Conta',
} as const;
