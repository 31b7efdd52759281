export const loginEn = {
  enterDetails: 'Enter your details to log in to your account.',
  footer: {
    activateAccount: 'Activate Account',
    contactUs: 'Contact Us',
    firstTime: 'First time User?',
    needHelp: 'Need help?',
  },
  forgotPassword: 'Forgot password?',
  form: {
    email: {
      label: 'Email Address/User ID',
      placeholder: 'Enter email address or user ID',
    },
    password: {
      label: 'Password',
      placeholder: 'Enter password',
    },
  },
  login: 'Login',
  openWhatsappError: {
    message: 'Please check if WhatsApp is already installed or email ' + process.env.EXPO_PUBLIC_SUPPORT_EMAIL,
    title: 'Error opening WhatsApp link',
  },
  startJourney: 'Start your journey with us.',
  error: {
    unknown: 'Unknown Error',
    'wrong-password': 'Wrong password. Please make sure you have input the correct password.',
    'user-not-found': 'User not found. Please make sure you have input the correct email address.',
    'too-many-request': 'Too many failed login attempts. Access to this account has been temporarily disabled, you can reset your password or you try to login again later',
    reLogin: 'Please re-login',
    loginToAccess: 'You need to login to access this page',
    failedReset: 'Failed to reset password.',
    tryAgainLater: 'Please try again later.',
    deviceInfoUnavailable: 'Device info not available.',
    failedLogin: 'Failed to login',
    tokenNotFound: 'Token not found',
    userNotFound: 'User not found',
    installWhatsapp: 'Please make sure you have WhatsApp installed on your device.',
    invalidUserId: 'User ID not found or Invalid user ID',
  },
  multipleDevices: {
    title: 'Multiple Device Login',
    description: 'Your account is already logged in on a different device. If you log in here, the other session will be ended. Do you want to proceed?',
    sessionEnded: 'Your account has been logged in on another device. As a result, your session on this device has been automatically ended.',
    securityWarning: 'If this action was not initiated by you, please change your password immediately and review your account activity for any unauthorized actions.',
  },
} as const;
