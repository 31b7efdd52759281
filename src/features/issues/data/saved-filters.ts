import { confirmed } from '@/services/api/confirmed';
import { useMutation, useQuery } from '@/services/query/queries';
import { queryClient } from '@/services/query/query-client';
import { useSingleMutation } from '@/services/query/use-single-mutation';
import { makeOnce } from '@/services/session/attempts';
import { useToastController } from '@/ui';

import { type IssueParams, readIssueParams } from './issue-params';
import { type IssueCustomFilter, issueRepository } from './issue-repository';

const queryKey = ['custom-filter'];
const refetch = () => queryClient.invalidateQueries({ queryKey });

export function useGetIssueCustomFilter() {
  return useQuery({ queryKey, queryFn: () => issueRepository.getIssueCustomFilter() });
}

interface NewFilter {
  filterName: string;
  filterDetail: IssueParams;
}

const toText = ({ filterName, filterDetail }: NewFilter | IssueCustomFilter) =>
  JSON.stringify([filterName.trim(), readIssueParams(filterDetail)]);

const saveFilter = (filter: NewFilter) =>
  makeOnce({
    name: 'issue-filter',
    content: filter,
    send: async ({ id, content }) => {
      await issueRepository.saveIssueCustomFilter({ ...content, isDefault: false }, id);
      return true;
    },
    find: async ({ content }) => {
      const saved = await issueRepository.getIssueCustomFilter();
      return saved.some((one) => toText(one) === toText(content)) || undefined;
    },
  });

export function useSaveIssueCustomFilter() {
  const toast = useToastController();
  return useSingleMutation({
    mutationKey: ['save-issue-filter'],
    mutationFn: async (filter: NewFilter) => {
      const { isEarlier } = await saveFilter(filter);
      if (isEarlier) await saveFilter(filter);
    },
    onSuccess: () => {
      void refetch();
      toast.show('Save Filter', { message: 'Filter Saved Successfully' });
    },
  });
}

export function useUpdateIssueCustomFilter() {
  const toast = useToastController();
  return useMutation({
    mutationFn: ({ filter, isDefault }: { filter: IssueCustomFilter; isDefault: boolean }) =>
      issueRepository.updateIssueCustomFilter(filter, isDefault),
    onSuccess: () => {
      toast.show('Saved Filter', { message: 'Saved Filter Updated Successfully' });
      return refetch();
    },
  });
}

export function useDeleteIssueCustomFilter() {
  const toast = useToastController();
  return useMutation({
    mutationFn: (filterID: string) =>
      confirmed(
        (request) => issueRepository.deleteIssueCustomFilter(filterID, request),
        async () => {
          const saved = await issueRepository.getIssueCustomFilter();
          return !saved.some(({ issueTrackerFilterID }) => issueTrackerFilterID === filterID);
        },
      ),
    onSuccess: () => {
      toast.show('Issue Filter', { message: 'Filter deleted successfully' });
      return refetch();
    },
  });
}
