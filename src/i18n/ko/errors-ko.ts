// Written by scripts/dictionary.mjs.
export const errorsKo = {
  offlineMode: '오프라인 상태입니다',
  syncAvailableOnline: '다시 온라인 상태가 되면 답변을 동기화할 수 있습니다.',
  syncFailed: '동기화 실패',
  checkInternetConnection: '인터넷 연결을 확인하고 다시 시도해 주세요.',
  notStored: '마지막 변경 사항을 저장하지 못했습니다',
  freeSpace: '기기의 저장 공간이 부족할 수 있습니다. 공간을 확보한 후 다시 변경해 주세요.',
} as const;
