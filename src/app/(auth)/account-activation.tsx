export { AccountActivationScreen as default } from '@/features/auth/account-activation-screen';
