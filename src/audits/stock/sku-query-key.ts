/** The server data of stock audits in the query cache. The first part alone reaches all of a kind. */
export const skuQueryKey = {
  sites: ['site-sku-schedule-list'],
  allSchedules: ['sku-schedules-list'],
  schedules: (siteID: string, timeZone?: string) => ['sku-schedules-list', siteID, timeZone],
  report: (reportID: string) => ['fetch-sku-report', reportID],
  products: (siteID: string, scheduleID: string) => ['fetch-skus', siteID, scheduleID],
};

/** The key of an audit's submission; without an id, that of any. */
export const submitStockKey = (...reportID: [string?]) => ['submit-stock-audit', ...reportID];
