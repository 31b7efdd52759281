// Written by scripts/dictionary.mjs.
export const notificationKo = {
  today: '오늘',
  thisWeek: '이번 주',
  older: '이전 알림',
  notificationCenter: '알림',
  allNotifications: '모든 알림',
  read: '읽음',
  unread: '읽지 않음',
  filterNotification: '알림 필터',
  latestNotification: '최근 30일',
  filter: '필터',
  emptyNotificationTitle: '알림을 찾을 수 없습니다',
  emptyNotificationDesc: '새로운 알림이 없습니다. 목록이 \n완전히 업데이트되었습니다!',
  offlineModeNotSupportedDesc: '이 기능은 오프라인 모드에서 지원되지 않습니다. 알림에 액세스하려면 인터넷에 연결하세요.',
  offlineModeNotSupportedTitle: '오프라인 모드가 지원되지 않습니다',
} as const;
