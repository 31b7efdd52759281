// Written by scripts/dictionary.mjs.
export const errorsKo = {
  offlineMode: '오프라인 상태입니다',
  syncAvailableOnline: '다시 온라인 상태가 되면 답변을 동기화할 수 있습니다.',
  syncFailed: '동기화 실패',
  serverTrouble: '서버에 문제가 발생했습니다',
  keptForLater: '입력한 내용은 이 기기에 남아 있습니다. 나중에 다시 시도해 주세요.',
  photosLeftOut: '일부 사진이 추가되지 않았습니다. 최대 개수에 도달했습니다.',
  checkInternetConnection: '인터넷 연결을 확인하고 다시 시도해 주세요.',
  notStored: '마지막 변경 사항을 저장하지 못했습니다',
  freeSpace: '기기의 저장 공간이 부족할 수 있습니다. 공간을 확보한 후 다시 변경해 주세요.',
  filesNotStored: '새 파일이 모두 저장되기 전에 앱이 닫혔습니다. 누락된 파일: {count}개. 다시 추가해 주세요.',
  storeLost: '이 휴대폰에 저장된 내용을 읽을 수 없습니다',
  storeLostHint: '아직 전송되지 않은 답변이 사라졌을 수 있습니다. 감사를 확인하고, 앱을 삭제하기 전에 지원팀에 문의해 주세요.',
  filesNotUploaded: '답변은 저장되었습니다. 일부 파일은 업로드하지 못했습니다. 이 파일들은 기기에 남아 있으며 다음 동기화 때 전송됩니다.',
  notOpened: '이 기기에서 열 수 없습니다',
} as const;
