// Written by scripts/dictionary.mjs.
export const notificationEs = {
  today: 'Hoy',
  thisWeek: 'Esta Semana',
  older: 'Anteriores',
  notificationCenter: 'Notificaciones',
  allNotifications: 'Todas las Notificaciones',
  read: 'Leídas',
  unread: 'No Leídas',
  filterNotification: 'Filtrar Notificaciones',
  latestNotification: 'Últimos 30 días',
  filter: 'Filtrar',
  emptyNotificationTitle: 'No Hay Notificaciones',
  emptyNotificationDesc: 'No hay notificaciones nuevas. ¡Su lista\nestá al día!',
  offlineModeNotSupportedDesc: 'Esta función no está disponible en el modo sin conexión. Conéctese a internet para ver sus notificaciones.',
  offlineModeNotSupportedTitle: 'No Disponible Sin Conexión',
} as const;
