export { TermsAndConditions as default } from '@/features/settings/policy-screen';
