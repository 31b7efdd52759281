export { NotificationFilterScreen as default } from '@/features/notification/notification-filter-screen';
