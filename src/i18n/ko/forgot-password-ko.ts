export const forgotPasswordKo = {
  backToLogin: '로그인으로 돌아가기',
  emailSent: {
    description1: '귀하의 이메일로 비밀번호 재설정 링크를 보내드렸습니다',
    description2: '받은 편지함에서 이메일을 찾을 수 없다면, 스팸 폴더를 확인해 주세요.',
    title: '비밀번호 재설정',
  },
  forgotDescription: '비밀번호를 잊어버린 것 같습니다. 괜찮아요! 비밀번호 재설정 요청을 받으시려면 계정과 연결된 이메일을 입력하세요.',
  forgotPassword: '비밀번호를 잊으셨나요?',
  form: {
    email: {
      label: '이메일 주소',
      placeholder: '이메일 주소를 입력하세요',
    },
  },
  getResetLink: '재설정 링크 받기',
} as const;
