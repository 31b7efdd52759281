import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
import { useQuery } from '@/services/query/queries';

/** A survey that customers answer. */
export interface FeedbackCampaign {
  questionnaireID: string;
  title: string;
}

export const customerFeedbackEndpoint = {
  GET_ALL_CUSTOMER_FEEDBACK: '/v1.0/customer-feedback/campaign',
};

export async function fetchAllCustomerFeedback() {
  const reply = await apiClient.client.get<FeedbackCampaign[]>(customerFeedbackEndpoint.GET_ALL_CUSTOMER_FEEDBACK);
  return dataOf(reply) ?? [];
}

export function useAllCustomFeedbackQuery() {
  return useQuery({ queryKey: ['customerFeedbacks'], queryFn: fetchAllCustomerFeedback });
}
