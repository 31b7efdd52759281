export { IssueDetailsScreen as default } from '@/features/issues/details/issue-details-screen';
