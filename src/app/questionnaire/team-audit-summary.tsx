export { TeamSummaryScreen as default } from '@/features/team-report/team-summary-screen';
