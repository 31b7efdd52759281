export { SignatureScreen as default } from '@/features/questionnaire/review/signature-screen';
