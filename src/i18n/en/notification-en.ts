// Written by scripts/dictionary.mjs.
export const notificationEn = {
  today: 'Today',
  thisWeek: 'This Week',
  older: 'Older',
  notificationCenter: 'Notifications',
  allNotifications: 'All Notifications',
  read: 'Read',
  unread: 'Unread',
  filterNotification: 'Filter Notification',
  latestNotification: 'Last 30 days',
  filter: 'Filter',
  emptyNotificationTitle: 'No Notifications Found',
  emptyNotificationDesc: 'No new notifications to show. Your list\nis fully up to date!',
  offlineModeNotSupportedDesc: 'This functionality is not supported in offline mode, please connect to internet to access Notifications.',
  offlineModeNotSupportedTitle: 'Offline Mode Not Supported',
} as const;
