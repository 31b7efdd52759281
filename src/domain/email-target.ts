import { type Site } from './site';

/** An address that a report is sent to. */
export interface EmailTarget {
  email: string;
  enabled: boolean;
  setByAdmin: boolean;
  status: 'unsent' | 'sent' | 'failed';
}

/** The addresses of a site, each once. */
export function getDefaultEmailTarget(site: Pick<Site, 'emailTargets'>): EmailTarget[] {
  return [...new Set(site.emailTargets)].map((email) => ({
    email,
    enabled: true,
    setByAdmin: true,
    status: 'unsent',
  }));
}
