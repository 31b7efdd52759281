// Written by scripts/dictionary.mjs.
export const scheduleStatusKo = {
  all: '모두',
  completed: '완료된',
  'in-progress': '진행 중',
  'not-started': '시작되지 않음',
  overdue: '기한 초과',
  saved: '저장됨',
  saving: '저장 중',
  unsaved: '저장되지 않음',
  pending: '보류 중',
  none: '없음',
  pendingUpload: '보류 중인 업로드',
  sections: '섹션',
  savedLocally: '로컬에 저장됨',
} as const;
