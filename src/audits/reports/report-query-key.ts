/** Lists of submitted reports, and what the phone keeps of one that is being answered. */
export const reportQueryKey = {
  GET_REPORT_LIST: (params: object) => ['reports', params] as const,
  GET_GROUPED_REPORT: (params: object) => ['reports', 'grouped', params] as const,
  GET_GROUPED_REPORT_DATA: (params: object) => ['reports', 'grouped', 'data', params] as const,
  LOCAL_REPORT_CACHE_STATUS: (params: object) => ['reports', 'local', 'cache', params] as const,
};

export const reportMutationKey = {
  REPORT_FORM_ON_BACK_PRESS: (params: object) => ['report-form', 'onBackPress', params] as const,
  SUBMIT_TEAM_REPORT_SECTION: (params: object) => ['report', 'submit', 'team', params] as const,
  SAVE_LOCAL_REPORT: (params: object) => ['report', 'save', 'local', params] as const,
};
