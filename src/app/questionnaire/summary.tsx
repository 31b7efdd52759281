export { QuestionnaireSummaryScreen as default } from '@/features/questionnaire/review/questionnaire-summary-screen';
