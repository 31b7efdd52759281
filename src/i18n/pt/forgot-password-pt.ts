export const forgotPasswordPt = {
  backToLogin: 'Voltar ao Login',
  emailSent: {
    description1: 'Enviamos um link para redefinir sua senha para o seu email.',
    description2: 'Se você não encontrar o email na sua caixa de entrada, verifique a pasta de spam.',
    title: 'Redefinir Senha',
  },
  forgotDescription: 'Parece que você esqueceu sua senha. Não se preocupe! Por favor, insira o email associado à sua conta para enviar um pedido de redefinição de senha.',
  forgotPassword: 'Esqueceu a senha?',
  form: {
    email: {
      label: 'Endereço de email',
      placeholder: 'Insira o endereço de email',
    },
  },
  getResetLink: 'Obter Link de Redefinição',
} as const;
