export const accountActivationEn = {
  activateAccount: 'Activate Account',
  activationModal: {
    description1: 'We have sent you a verification link via your email.',
    description2: 'If you cannot find the email in your inbox, please check your spam folder.',
    title: 'Activate Your Account',
  },
  backToLogin: 'Back to Login',
  enterDetails: 'Enter your registered email to verify your account.',
  form: {
    email: {
      label: 'Email Address',
      placeholder: 'Enter email address',
    },
  },
  verifyAccount: 'Verify Account',
} as const;
