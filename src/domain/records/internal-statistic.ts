export * from './report-summaries';
export * from './statistic-queries';
