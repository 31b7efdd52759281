export { IssueReviewRequestScreen as default } from '@/features/issues/approval/review-request-screen';
