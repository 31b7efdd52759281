export { IssueCreate as default } from '@/features/issues/create/issue-create-screen';
