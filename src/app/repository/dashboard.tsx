export { FileRepoDashboardScreen as default } from '@/features/repository/storage-dashboard-screen';
