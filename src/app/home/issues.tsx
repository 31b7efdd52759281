export { IssueScreen as default } from '@/features/issues/list/issue-screen';
