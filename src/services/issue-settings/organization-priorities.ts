import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
import { pathSegment } from '@/services/api/path-segment';
import { useQuery } from '@/services/query/queries';
import { useAuthedUser } from '@/services/users/use-authed-user';

/** How an organisation works with issues: the members that the app reads. A switch that is missing is off. */
export interface OrganizationPriorities {
  /** Auditors may change due dates and statuses. */
  allowAuditorEditIssueMeta?: boolean;
  /** Issues are due by their priority, so every flagged answer has one. */
  useAutoDueDate?: boolean;
}

export const organizationPrioritiesEndpoint = {
  GET_ORGANIZATION_PRIORITIES: ({ organizationID }: { organizationID: string }) =>
    `/v1.0/organizations/${pathSegment(organizationID)}/issue-tracker-settings`,
};

export class OrganizationPrioritiesRepository {
  async getOrganizationPriorities(of: { organizationID: string }) {
    const path = organizationPrioritiesEndpoint.GET_ORGANIZATION_PRIORITIES(of);
    const reply = await apiClient.client.get<OrganizationPriorities>(path);
    const settings = dataOf(reply, `No issue settings: ${reply.problem}`);
    if (!settings) throw new Error('No issue settings: The reply holds none');
    return settings;
  }
}

export const organizationPrioritiesRepository = new OrganizationPrioritiesRepository();

export class OrganizationPrioritiesUsecase {
  async getOrganizationPriorities(organizationID: string) {
    if (!organizationID) throw new Error('Organizaton ID is undefined');
    return organizationPrioritiesRepository.getOrganizationPriorities({ organizationID });
  }
}

export const organizationPrioritiesUsecase = new OrganizationPrioritiesUsecase();

export const organizationPrioritiesQueryKey = {
  GET_ORGANIZATION_PRIORITIES: ({ organizationID }: { organizationID: string }) =>
    ['get-organization-priorities', organizationID] as const,
};

/** The settings of the signed-in user's organisation. They are there without a network once they have been loaded. */
export function useOrganizationPrioritiesQuery() {
  const { data: user } = useAuthedUser();
  const organizationID = user?.organizationID ?? '';
  return useQuery({
    queryKey: organizationPrioritiesQueryKey.GET_ORGANIZATION_PRIORITIES({ organizationID }),
    queryFn: () => organizationPrioritiesUsecase.getOrganizationPriorities(organizationID),
    gcTime: Infinity,
    meta: { persist: true },
  });
}
