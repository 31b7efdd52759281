export { GenericIssueCreate as default } from '@/features/issues/create/generic-issue-create-screen';
