export const accountActivationKo = {
  activateAccount: '계정 활성화',
  activationModal: {
    description1: '이메일로 인증 링크를 보냈습니다.',
    description2: '받은편지함에서 이메일을 찾을 수 없으면 스팸 폴더를 확인해 주세요.',
    title: '계정을 활성화하세요',
  },
  backToLogin: '로그인으로 돌아가기',
  enterDetails: '계정을 인증하려면 등록된 이메일을 입력하세요.',
  form: {
    email: {
      label: '이메일 주소',
      placeholder: '이메일 주소 입력',
    },
  },
  verifyAccount: '계정 인증',
} as const;
