// Written by scripts/dictionary.mjs.
export const notificationPt = {
  today: 'Hoje',
  thisWeek: 'Esta semana',
  older: 'Notificação antiga',
  notificationCenter: 'Notificações',
  allNotifications: 'Todas as notificações',
  read: 'Lido',
  unread: 'Não lido',
  filterNotification: 'Filtrar notificações',
  latestNotification: 'Últimos 30 dias',
  filter: 'Filtrar',
  emptyNotificationTitle: 'Nenhuma notificação encontrada',
  emptyNotificationDesc: 'Nenhuma nova notificação para mostrar. Sua lista\nestá completamente atualizada!',
  offlineModeNotSupportedDesc: 'Esta funcionalidade não é suportada no modo offline, por favor conecte-se à internet para acessar as notificações.',
  offlineModeNotSupportedTitle: 'Modo offline não suportado',
} as const;
