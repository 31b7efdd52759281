export { LinkedRepositoryScreen as default } from '@/features/repository/repository-screen';
