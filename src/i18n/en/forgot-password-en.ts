export const forgotPasswordEn = {
  backToLogin: 'Back to Login',
  emailSent: {
    description1: 'We have sent you a reset password link via your email.',
    description2: 'If you cannot find the email in your inbox, please check your spam folder.',
    title: 'Reset Password',
  },
  forgotDescription: "It looks like you've forgotten your password. Don't worry! Please enter the email associated with your account to send a request to reset your password.",
  forgotPassword: 'Forgot Password',
  form: {
    email: {
      label: 'Email Address',
      placeholder: 'Enter email address',
    },
  },
  getResetLink: 'Get Reset Link',
} as const;
