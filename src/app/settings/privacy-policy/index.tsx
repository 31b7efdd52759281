export { PrivacyPolicy as default } from '@/features/settings/policy-screen';
