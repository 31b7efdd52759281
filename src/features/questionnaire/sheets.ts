export { AttachmentErrorSheet } from '@/features/review/missing-files-sheet';
export { CustomDateTimeSheet } from '@/ui/date-time-sheet';
export { SingleSelector } from '@/ui/single-selector';
export { QuestionCategoryAttributes } from './question/question-category-attributes';
export { QuestionRecommendationSelector } from './question/question-recommendation-selector';
