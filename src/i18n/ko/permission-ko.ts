export const permissionKo = {
  permission: {
    title: '{type:string} 권한',
    description: '앱 설정에서 Tavelo를 위해 {type:string} 권한을 활성화해 주세요.',
    openSettings: '설정 열기',
    skip: '건너뛰기',
    notAvailableOffline: '오프라인에서 사용 불가',
    checkConnection: '이 기능은 오프라인에서는 사용할 수 없습니다. 오프라인 모드를 비활성화하고 인터넷 연결을 확인하여 이 기능을 사용해 주세요.',
  },
} as const;
