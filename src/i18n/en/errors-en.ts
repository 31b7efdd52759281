// Written by scripts/dictionary.mjs.
export const errorsEn = {
  offlineMode: 'You Are Offline',
  syncAvailableOnline: 'You can sync your answers when you are back online.',
  syncFailed: 'Sync Failed',
  serverTrouble: 'Our server has a problem',
  keptForLater: 'What you entered stays on this device. Please try again later.',
  photosLeftOut: "Some photos weren't added: the limit is reached.",
  checkInternetConnection: 'Please check your internet connection and try again.',
  filesNotUploaded: 'Your answers are saved. Some files could not be uploaded: they stay on this device, and the next sync sends them.',
  notStored: 'Your last change could not be stored',
  freeSpace: 'This device may have no room left. Free some space, then make the change again.',
  filesNotStored: 'The app closed before all of your new files were stored. Missing files: {count}. Please add them again.',
  storeLost: "What this phone had stored can't be read",
  storeLostHint: 'Answers that had not been sent may be missing. Please check your audits, and contact support before you delete the app.',
  notOpened: "This can't be opened on your device",
} as const;
