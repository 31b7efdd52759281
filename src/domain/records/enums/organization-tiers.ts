import { type ValueOf } from '@/domain/value-of';

export const OrganizationClassification = {
  GOLD: 'gold',
  SILVER: 'silver',
  BRONZE: 'bronze',
} as const;
export type OrganizationClassification = ValueOf<typeof OrganizationClassification>;

/** The topic of the reports hub for each tier and size of an organisation. */
export const ReportsHubTopics = {
  GOLD_SM: 'report-pub-gold-sm',
  GOLD_MD: 'report-pub-gold-md',
  GOLD_LG: 'report-pub-gold-lg',
  SILVER_SM: 'report-pub-silver-sm',
  SILVER_MD: 'report-pub-silver-md',
  SILVER_LG: 'report-pub-silver-lg',
  BRONZE_SM: 'report-pub-bronze-sm',
  BRONZE_MD: 'report-pub-bronze-md',
  BRONZE_LG: 'report-pub-bronze-lg',
} as const;
export type ReportsHubTopics = ValueOf<typeof ReportsHubTopics>;
