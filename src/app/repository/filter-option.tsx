export { RepoFilterOptionScreen as default } from '@/features/repository/repo-filter-option-screen';
