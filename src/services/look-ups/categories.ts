import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
import { queryOptions, useQuery } from '@/services/query/queries';

/** A category of questions. */
export interface Category {
  /** Its id. */
  value: string;
  label: string;
}

export const categoryEndpoint = {
  GET_ALL_CATEGORY: '/v1.0/questionnaires/questioncategories',
};

export const categoryQueryKey = {
  GET_ALL_CATEGORY: ['question-categories'],
} as const;

/** Hands on refusals. */
export class CategoryRepository {
  getAllCategory() {
    return apiClient.client.get<Category[]>(categoryEndpoint.GET_ALL_CATEGORY);
  }
}

export const categoryRepository = new CategoryRepository();

export class CategoryUsecase {
  getAllCategory() {
    return categoryRepository.getAllCategory();
  }
}

export const categoryUsecase = new CategoryUsecase();

export const allCategories = queryOptions({
  queryKey: categoryQueryKey.GET_ALL_CATEGORY,
  queryFn: async () => dataOf(await categoryUsecase.getAllCategory()) ?? [],
  gcTime: Infinity,
});

export const useAllCategoryQuery = () => useQuery(allCategories);
