import { useMemo } from 'react';

import { type Query } from '@/services/navigation/href';
import { createParamAtom } from '@/services/navigation/screen-params';

import { IssueFilterQuery } from './issue-enums';

const lists = [...Object.values(IssueFilterQuery), 'qApprovers', 'qApprovalStatus'] as const;
const texts = ['qStartDate', 'qEndDate', 'sortBy', 'sortType', 'search'] as const;

/** What the issue list shows, as its address and saved filters hold it. What is missing or empty limits nothing. */
export type IssueParams = { [Name in (typeof lists)[number]]?: string[] } & {
  /** Days, "YYYY-MM-DD". */
  [Name in (typeof texts)[number]]?: string;
} & {
  /** The person's default filter has had its turn. */
  isDefaultApplied?: boolean;
};

/** Takes what is known of a record that anyone may have written. A list of one may have become a text. */
export function readIssueParams(raw: Record<string, unknown>): IssueParams {
  const valuesOf = (name: string) =>
    [raw[name]].flat().filter((value): value is string => typeof value === 'string' && value !== '');
  const params: IssueParams = {};
  for (const name of lists) if (valuesOf(name).length > 0) params[name] = valuesOf(name);
  for (const name of texts) if (valuesOf(name)[0]) params[name] = valuesOf(name)[0];
  if (String(raw.isDefaultApplied) === 'true') params.isDefaultApplied = true;
  return params;
}

/** Whether something chooses among the issues or sorts them. */
export const isFiltered = ({ isDefaultApplied: _, ...params }: IssueParams) => Object.keys(params).length > 0;

const noLists = Object.fromEntries(lists.map((name) => [name, undefined]));
const noTexts = Object.fromEntries(texts.map((name) => [name, undefined]));

const { useParams, useParam } = createParamAtom();

/** What the address of the calling screen asks for. The setters write into it. */
export function useIssueParams() {
  const { params: raw, setParams } = useParams();
  const text = JSON.stringify(readIssueParams(raw));
  return useMemo(
    () => ({
      params: JSON.parse(text) as IssueParams,
      /** Search, days and order stay. */
      setLists: (params: IssueParams) => setParams({ ...noLists, ...params } as Query),
      setAll: (params: IssueParams) => setParams({ ...noLists, ...noTexts, ...params } as Query),
    }),
    [text, setParams],
  );
}

export const useSearchParamController = () =>
  useParam('search', { initial: '', parse: (raw) => [raw].flat()[0] ?? '' });
