export { ReferenceViewerScreen as default } from '@/features/questionnaire/review/reference-viewer-screen';
