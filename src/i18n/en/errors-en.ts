// Written by scripts/dictionary.mjs.
export const errorsEn = {
  offlineMode: 'You Are Offline',
  syncAvailableOnline: 'You can sync your answers when you are back online.',
  syncFailed: 'Sync Failed',
  checkInternetConnection: 'Please check your internet connection and try again.',
} as const;
