import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
import { queryOptions, useQuery } from '@/services/query/queries';

export interface Department {
  departmentID: string;
  name: string;
}

export const departmentEndpoint = {
  GET_ALL_DEPARTMENT: '/v1.0/departments',
};

export const departmentQueryKey = {
  GET_ALL_DEPARTMENT: ['departments'],
  GET_OVER_ALL_DEPARTMENT: ['departments', 'over-all'],
} as const;

/** Hands on refusals. */
export class DepartmentRepository {
  getAllDepartment() {
    return apiClient.client.get<Department[]>(departmentEndpoint.GET_ALL_DEPARTMENT);
  }

  /** Also those whose data the user may not see. */
  getOverAllDepartment() {
    return apiClient.client.get<Department[]>(departmentEndpoint.GET_ALL_DEPARTMENT, { withDataVisibility: false });
  }
}

export const departmentRepository = new DepartmentRepository();

export class DepartmentUsecase {
  getAllDepartment() {
    return departmentRepository.getAllDepartment();
  }

  getOverAllDepartment() {
    return departmentRepository.getOverAllDepartment();
  }
}

export const departmentUsecase = new DepartmentUsecase();

export const allDepartments = queryOptions({
  queryKey: departmentQueryKey.GET_ALL_DEPARTMENT,
  queryFn: async () => dataOf(await departmentUsecase.getAllDepartment()) ?? [],
  gcTime: Infinity,
});

export const useAllDepartmentQuery = () => useQuery(allDepartments);

/** Also those whose data the user may not see. */
export function useOverAllDepartmentQuery() {
  return useQuery({
    queryKey: departmentQueryKey.GET_OVER_ALL_DEPARTMENT,
    queryFn: async () => dataOf(await departmentUsecase.getOverAllDepartment()) ?? [],
  });
}
