export { SignatureScreen as default } from '@/features/review/signature-screen';
