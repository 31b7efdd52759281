export const permissionEn = {
  permission: {
    title: '{type:string} PERMISSION',
    description: 'Please enable {type:string} PERMISSION for Tavelo in your App Settings.',
    openSettings: 'Open Settings',
    skip: 'Skip',
    notAvailableOffline: 'Not Available Offline',
    checkConnection: 'This feature is not available offline. Please disable offline mode and check your internet connection to use this feature.',
  },
} as const;
