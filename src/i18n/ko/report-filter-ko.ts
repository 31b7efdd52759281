export const reportFilterKo = {
  filter: {
    date: '날짜',
    description: '필터링할 날짜를 선택하세요.',
  },
  sortField: {
    newestDate: '최신 날짜',
    oldestDate: '가장 오래된 날짜',
  },
  viewBy: {
    last7days: '지난 7일',
    last30days: '지난 30일',
    today: '오늘',
  },
  groupBy: {
    groupBy: '그룹화 기준',
    none: '없음',
    location: '위치',
    auditor: '감사자',
    selectOne: '하나의 항목 선택',
  },
  general: {
    plsWait: '보고서를 가져오는 중입니다. 잠시만 기다려 주세요',
  },
} as const;
