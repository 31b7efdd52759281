export { ReportFilterOptionScreen as default } from '@/features/report/report-filter-option-screen';
