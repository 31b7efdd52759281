export const loginKo = {
  enterDetails: '계정에 로그인하려면 세부 정보를 입력하세요.',
  footer: {
    activateAccount: '계정 활성화',
    contactUs: '문의하기',
    firstTime: '처음 사용하시나요?',
    needHelp: '도움이 필요하신가요?',
  },
  forgotPassword: '비밀번호를 잊으셨습니까?',
  form: {
    email: {
      label: '이메일 주소',
      placeholder: '이메일 주소 입력',
    },
    password: {
      label: '비밀번호',
      placeholder: '비밀번호 입력',
    },
  },
  login: '로그인',
  openWhatsappError: {
    message: 'WhatsApp이 이미 설치되어 있는지 확인하거나 ' + process.env.EXPO_PUBLIC_SUPPORT_EMAIL + '으로 이메일을 보내십시오',
    title: 'WhatsApp 링크 열기 오류',
  },
  startJourney: '우리와 함께 여정을 시작하세요.',
  error: {
    unknown: '알 수 없는 오류',
    'wrong-password': '잘못된 비밀번호입니다. 비밀번호를 올바르게 입력했는지 확인하세요.',
    'user-not-found': '사용자를 찾을 수 없습니다. 올바른 이메일 주소를 입력했는지 확인하세요.',
    'too-many-request': '로그인 시도 실패가 너무 많습니다. 이 계정에 대한 접근이 일시적으로 비활성화되었습니다. 비밀번호를 재설정하거나 나중에 다시 로그인해 보세요',
    reLogin: '다시 로그인해 주세요',
    loginToAccess: '이 페이지에 접근하려면 로그인해야 합니다',
    failedReset: '비밀번호 재설정에 실패했습니다.',
    tryAgainLater: '나중에 다시 시도해 주세요.',
    deviceInfoUnavailable: '장치 정보를 사용할 수 없습니다.',
    failedLogin: '로그인 실패',
    tokenNotFound: '토큰을 찾을 수 없음',
    userNotFound: '사용자를 찾을 수 없음',
    invalidUserId: '사용자 ID를 찾을 수 없거나 잘못된 사용자 ID입니다',
    installWhatsapp: '기기에 WhatsApp이 설치되어 있는지 확인하세요.',
  },
  multipleDevices: {
    title: '다중 기기 로그인',
    description: '다른 기기에서 이미 계정이 로그인되어 있습니다. 여기서 로그인하면 다른 세션이 종료됩니다. 계속 진행하시겠습니까?',
    sessionEnded: '다른 기기에서 로그인되었습니다. 이 기기의 세션은 자동으로 종료되었습니다.',
    securityWarning: '본인이 시도한 로그인 아니라면 즉시 비밀번호를 변경하고 계정 활동을 확인하세요.',
  },
} as const;
