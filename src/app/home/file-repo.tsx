export { RepositoryScreen as default } from '@/features/repository/repository-screen';
