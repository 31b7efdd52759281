export const formKo = {
  error: {
    maxCharacterExceeded: '최대 문자 수를 초과했습니다',
    noEmpty: '답변을 비워 둘 수 없습니다',
    chooseOne: '최소한 하나의 답변을 선택하세요',
  },
} as const;
