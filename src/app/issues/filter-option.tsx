export { IssueFilterOptionScreen as default } from '@/features/issues/filter/issue-filter-option-screen';
