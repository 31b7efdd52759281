import { type Locale } from '@/i18n/locales';

/** Each name in its own script, so that people find theirs in every language. */
export const languages: { id: Locale; label: string }[] = [
  { id: 'en', label: 'English' },
  { id: 'id', label: 'Indonesia' },
  { id: 'pt', label: 'Português' },
  { id: 'es', label: 'Español' },
  { id: 'th', label: 'ภาษาไทย' },
  { id: 'ko', label: '한국어' },
  { id: 'km', label: 'ភាសាខ្មែរ' },
];
