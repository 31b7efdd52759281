import { type Site } from '@/domain/site';
import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
import { useQuery } from '@/services/query/queries';

export const siteEndpoint = {
  GET_ALL_SITES: '/v1.0/sites',
};

export const siteQueryKey = {
  GET_ALL_SITE: ['sites'],
} as const;

/** Hands on refusals. */
export class SiteRepository {
  getAllSite() {
    return apiClient.client.get<Site[]>(siteEndpoint.GET_ALL_SITES);
  }
}

export const siteRepository = new SiteRepository();

export class SiteUsecase {
  getAllSite() {
    return siteRepository.getAllSite();
  }
}

export const siteUsecase = new SiteUsecase();

export function useAllSiteQuery() {
  return useQuery({
    queryKey: siteQueryKey.GET_ALL_SITE,
    queryFn: async () => dataOf(await siteUsecase.getAllSite()) ?? [],
  });
}
