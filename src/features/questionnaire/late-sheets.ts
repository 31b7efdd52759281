/*
 * Each export hands `late` a function that awaits the same dynamic import and picks one component
 * from it. The module system keeps a loaded module, so the sheets arrive together and later calls
 * get the same one.
 */
import { late } from '@/ui/late';

/** What opens from a question. */
export const loadQuestionSheets = () => import('./sheets');

export const AttachmentErrorSheet = late(async () => (await loadQuestionSheets()).AttachmentErrorSheet);
export const CustomDateTimeSheet = late(async () => (await loadQuestionSheets()).CustomDateTimeSheet);
export const QuestionCategoryAttributes = late(async () => (await loadQuestionSheets()).QuestionCategoryAttributes);
export const QuestionRecommendationSelector = late(
  async () => (await loadQuestionSheets()).QuestionRecommendationSelector,
);
export const SingleSelector = late(async () => (await loadQuestionSheets()).SingleSelector);
