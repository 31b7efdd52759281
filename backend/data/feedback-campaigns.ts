/*
 * Supplies two sample surveys whose ids, table-cards and receipt-survey, are the campaignID values
 * of the customer-feedback issues in the issue samples, so both places must change together.
 */
import { table } from '#store';

import { organizationID } from './organizations';

/** A survey that customers answer. */
export interface FeedbackCampaign {
  questionnaireID: string;
  organizationID: string;
  title: string;
}

export const feedbackCampaigns = table<FeedbackCampaign>({
  id: (campaign) => campaign.questionnaireID,
  sample: () => [
    { questionnaireID: 'table-cards', organizationID, title: 'Table Cards in the Cafés' },
    { questionnaireID: 'receipt-survey', organizationID, title: 'Survey on the Receipt' },
  ],
});
