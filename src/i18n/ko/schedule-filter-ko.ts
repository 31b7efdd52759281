export const scheduleFilterKo = {
  filter: {
    reportStatus: '보고서 상태',
    reportType: '보고서 유형',
    reportTypeDescription: '필터링할 보고서 유형을 선택하면 여러 유형을 선택할 수 있습니다.',
    searchForSiteName: '사이트 이름으로 검색',
    site: '사이트',
    siteDescription: '필터링할 사이트를 선택하면 여러 사이트를 선택할 수 있습니다.',
    status: '상태',
    statusDescription: '필터링할 보고서 상태를 선택하고 여러 상태를 선택할 수 있습니다.',
    auditor: '감사자',
    auditorDescription: '필터링할 감사자를 선택하고 여러 감사자를 선택할 수 있습니다.',
    searchForAuditorName: '감사자 이름으로 검색',
    scheduleType: '일정 유형',
    scheduleTypeDescription: '필터링할 일정 유형을 선택하고 여러 유형을 선택할 수 있습니다.',
  },
  sortField: {
    siteName: '사이트 이름',
    status: '상태',
    type: '보고서 유형',
    scheduleType: '일정 유형',
  },
  sortOrder: {
    asc: '오름차순',
    desc: '내림차순',
  },
  viewBy: {
    none: '모두',
    location: '위치',
    status: '상태',
    type: '유형',
  },
  scheduleType: {
    single: '단일 감사',
    team: '팀 감사',
  },
} as const;
