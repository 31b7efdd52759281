import { useMutation, useQuery } from '@/services/query/queries';
import { queryClient } from '@/services/query/query-client';
import { useSingleMutation } from '@/services/query/use-single-mutation';
import { useToastController } from '@/ui';

import { type IssueParams } from './issue-params';
import { issueRepository } from './issue-repository';

const queryKey = ['custom-filter'];
const refetch = () => queryClient.invalidateQueries({ queryKey });

export function useGetIssueCustomFilter() {
  return useQuery({ queryKey, queryFn: () => issueRepository.getIssueCustomFilter() });
}

export function useSaveIssueCustomFilter() {
  const toast = useToastController();
  return useSingleMutation({
    mutationKey: ['save-issue-filter'],
    mutationFn: ({ filterName, filterDetail }: { filterName: string; filterDetail: IssueParams }) =>
      issueRepository.saveIssueCustomFilter({ filterName, isDefault: false, filterDetail }),
    onSuccess: () => {
      void refetch();
      toast.show('Save Filter', { message: 'Filter Saved Successfully' });
    },
  });
}

/** Makes it the default, or no longer. */
export function useUpdateIssueCustomFilter() {
  const toast = useToastController();
  return useMutation({
    mutationFn: ({ filterID, isDefault }: { filterID: string; isDefault: boolean }) =>
      issueRepository.updateIssueCustomFilter(filterID, { isDefault }),
    onSuccess: () => {
      toast.show('Saved Filter', { message: 'Saved Filter Updated Successfully' });
      return refetch();
    },
  });
}

export function useDeleteIssueCustomFilter() {
  const toast = useToastController();
  return useMutation({
    mutationFn: (filterID: string) => issueRepository.deleteIssueCustomFilter(filterID),
    onSuccess: () => {
      toast.show('Issue Filter', { message: 'Filter deleted successfully' });
      return refetch();
    },
  });
}
