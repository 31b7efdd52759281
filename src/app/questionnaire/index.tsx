export { QuestionnaireScreen as default } from '@/features/questionnaire/questionnaire-screen';
