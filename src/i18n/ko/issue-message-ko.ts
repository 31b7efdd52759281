export const issueMessageKo = {
  create: {
    add: '문제를 이슈 트래커에 추가했습니다',
  },
  assignedDepartment: {
    update: '할당된 부서를 {payload:string}로 변경',
    remove: '할당된 부서를 제거했습니다',
  },
  assignedTo: {
    update: '할당된 감사자를 {payload:string}로 변경',
    default: '이 문제의 감사자로 지정되었습니다',
  },
  dueDate: {
    update: '마감일을 {payload:string}로 변경',
  },
  severity: {
    update: '문제의 플래그를 {payload:string}로 변경',
  },
  priority: {
    update: '우선순위를 {payload:string}로 변경',
  },
  status: {
    update: '문제 상태를 {prevStatus:string}에서 {currentStatus:string}로 변경',
  },
  comment: {
    add: '{payload:string}이 문제에 대해 의견을 남겼습니다',
  },
  members: {
    add: '문제 구성원에 {payload:string}을 추가했습니다',
    remove: '문제 멤버에서 {payload:string} 제거',
  },
  escalation: {
    default: '이 문제는 {payload:string}으로 에스컬레이션되었습니다',
  },
  statusLabel: {
    open: '열림',
    resolved: '해결됨',
    expired: '만료됨',
    blocked: '유효하지 않음',
    'in-review': '검토 중',
    'in-progress': '진행 중',
  },
  review: {
    create: '승인 요청이 제출되었습니다',
    cancel: '승인 요청이 취소되었습니다',
    approved: '이 요청이 승인되었습니다',
    approvedRequest: '이 요청이 승인되었습니다',
    rejected: '이 요청이 거부되었습니다',
    rejectedRequest: '이 요청이 거부되었습니다',
  },
  translate: {
    seeOriginal: '원본 보기',
    seeTranslation: '번역 보기',
    translationInfo: '번역은 AI에 의해 생성되었습니다. 중요한 댓글을 확인하세요.',
    translationErrorHeader: '번역 오류',
    translationErrorDesc: '처리할 수 없습니다. 나중에 다시 시도해주세요.',
  },
} as const;
