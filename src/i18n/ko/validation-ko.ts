export const validationKo = {
  invalidEmail: '유효한 이메일을 입력하세요.',
  invalidPassword: '비밀번호를 입력하세요.',
} as const;
