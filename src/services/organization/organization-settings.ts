import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
import { type ApiResponse } from '@/services/api/http-client';
import { pathSegment } from '@/services/api/path-segment';
import { useQuery } from '@/services/query/queries';
import { keptUntilSignOut, useAuthedUser } from '@/services/users/use-authed-user';

/** A switch that is missing is off. */
export interface OrganizationFeatures {
  features?: {
    /** The app may choose how often schedules are fetched. */
    isAutoCoolingPeriod?: boolean;
    /** Minutes between two fetches of the schedules. */
    coolingPeriod?: number | string;
    devFeatures?: {
      teamAudit?: {
        /** A team audit can be started from a schedule. */
        TEAM_AUDIT_CHECKIN?: boolean;
        /** Schedules can be grouped and filtered by their type. */
        TEAM_AUDIT_FILTER?: boolean;
        /** Active schedules come from the second version of their path. */
        APP_V1_TO_V2_MIGRATION?: boolean;
      };
    };
  };
}

/** The members that the app reads, as the server sends them: each reader has a default of its own. */
export interface Organization {
  schedule?: {
    /** "week", "month", "quarter" and so on. */
    periodUnit?: string;
    periodStart?: number;
  };
  /** How near to a site a person must be to check in: "high", "medium", "low" or "custom". */
  geoPrecision?: string;
  /** In kilometres. */
  radiusCustom?: number;
  isDefaultCameraResolution?: boolean;
  /** "small", "medium", "large", "original" or a value of the organisation's own. */
  cameraResolutionSize?: string;
  /** Attachments may be picked from the gallery, unless the question or the role forbids it. */
  allowGallery?: boolean;
  isAutoCoolingPeriod?: boolean;
  coolingPeriod?: number | string;
}

export const organizationEndpoint = {
  GET_ORGANIZATION_BY_ID: (id: string) => `/v1.0/organizations/id/${pathSegment(id)}`,
  GET_ORGANIZATION_FEATURES: '/v1.0/organizations/features/user-auth',
};

/** Hands on refusals. */
export class OrganizationRepository {
  getOrganizationById(id: string) {
    return apiClient.client.get<Organization>(organizationEndpoint.GET_ORGANIZATION_BY_ID(id));
  }

  /** The features of the signed-in user's organisation. */
  getOrganizationFeatures() {
    return apiClient.client.get<OrganizationFeatures>(organizationEndpoint.GET_ORGANIZATION_FEATURES);
  }
}

export const organizationRepository = new OrganizationRepository();

export class OrganizationUsecase {
  getOrganizationById(id: string) {
    return organizationRepository.getOrganizationById(id);
  }

  getOrganizationFeatures() {
    return organizationRepository.getOrganizationFeatures();
  }
}

export const organizationUsecase = new OrganizationUsecase();

export const organizationSettingsQueryKey = {
  ORGANIZATION_FEATURES: (of: { organizationID: string }) => ['organization', 'settings', 'features', of] as const,
};

/** Fetched once per organisation. */
function useFeaturesQuery() {
  const { data: user } = useAuthedUser();
  const organizationID = user?.organizationID ?? '';
  return useQuery({
    ...keptUntilSignOut,
    queryKey: organizationSettingsQueryKey.ORGANIZATION_FEATURES({ organizationID }),
    queryFn: async () => {
      const features = dataOf(await organizationUsecase.getOrganizationFeatures());
      if (!features) throw new Error('The reply holds no features');
      return features;
    },
    enabled: organizationID !== '',
  });
}

/** Nothing for a refusal. */
const selectOrganizationFeatures = (reply: ApiResponse<OrganizationFeatures>) => (reply.ok ? dataOf(reply) : undefined);

export const organizationSettingsController = {
  useFeaturesQuery,
  selectOrganizationFeatures,
  /** As they are now, past the cache. Schedules are fetched by them, and without them when the server refuses them. */
  getFeatures: async () => selectOrganizationFeatures(await organizationUsecase.getOrganizationFeatures()),
};

/** The signed-in user's organisation, fetched once. */
export function useUserOrganizationQuery() {
  const { data: user } = useAuthedUser();
  const organizationID = user?.organizationID ?? '';
  return useQuery({
    ...keptUntilSignOut,
    queryKey: ['user', 'organization', organizationID],
    queryFn: async () => {
      const organization = dataOf(await organizationUsecase.getOrganizationById(organizationID));
      if (!organization) throw new Error('The reply holds no organisation');
      return organization;
    },
    enabled: organizationID !== '',
  });
}
