export { NotificationListScreen as default } from '@/features/notification/notification-list-screen';
