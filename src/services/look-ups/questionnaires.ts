import { type Questionnaire } from '@/domain/questionnaire';
import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
import { useQuery } from '@/services/query/queries';
import { queryWithLists } from '@/services/text';

const props = [
  'questionnaireID',
  'organizationID',
  'title',
  'status',
  'dateCreated',
  'dateUpdated',
  'disabled',
  'type',
  'questionnaireIndexID',
  'modifiedBy',
  'tags',
  'autoAssignment',
] as const;

/** A questionnaire without its questions. */
export type QuestionnaireIndex = Pick<Questionnaire, (typeof props)[number]>;

const path = `/v1.0/questionnaires/questionnaireIndexes/minified?${queryWithLists({ props })}`;

export const questionnaireIndexQueryKey = ['all-questionnaire'] as const;

export async function fetchAllQuestionnaires() {
  const reply = await apiClient.client.get<QuestionnaireIndex[]>(path);
  return dataOf(reply, `Failed to get all questionnaires: ${reply.problem}`) ?? [];
}

/** The organisation's questionnaires. */
export function useAllQuestionnaireQuery() {
  return useQuery({ queryKey: questionnaireIndexQueryKey, queryFn: fetchAllQuestionnaires });
}
