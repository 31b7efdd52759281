export { redirectSystemPath } from '@/services/navigation/incoming-links';
