/** The routes that code refers to by name. The values are identifiers, `ROUTE` holds their paths. */
export const ROUTE_NAME = {
  SCHEDULES: 'schedules',
  REPORTS: 'reports',
  ISSUES: 'issues',
  ISSUE_DETAILS: 'issue-details',
  ISSUE_REVIEW_REQUEST: 'issue-review-request',
  REPOSITORY: 'fileRepo',
  GALLERY: 'gallery',
  OVERVIEW: 'overview',
  HOME: 'home',
  LMS: 'lms',
  COMING_SOON: 'coming-soon',
  INVENTORY: 'inventory',
} as const;

export type RouteName = (typeof ROUTE_NAME)[keyof typeof ROUTE_NAME];

export const ROUTE = {
  [ROUTE_NAME.SCHEDULES]: '/home/schedule',
  [ROUTE_NAME.REPORTS]: '/home/report',
  [ROUTE_NAME.ISSUES]: '/home/issues',
  [ROUTE_NAME.ISSUE_DETAILS]: '/issues/details',
  [ROUTE_NAME.ISSUE_REVIEW_REQUEST]: '/issues/review-request',
  [ROUTE_NAME.REPOSITORY]: '/home/file-repo',
  [ROUTE_NAME.GALLERY]: '/home/gallery',
  [ROUTE_NAME.OVERVIEW]: '/home/overview',
  [ROUTE_NAME.HOME]: '/home/home-page',
  [ROUTE_NAME.LMS]: '/home/lms',
  [ROUTE_NAME.COMING_SOON]: '/home/coming-soon',
  [ROUTE_NAME.INVENTORY]: '/home/inventory',
} as const satisfies Record<RouteName, `/${string}`>;
