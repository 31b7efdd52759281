import { type Question } from '@/domain/question';

/** Unanswered, and with room for a few photos. `videoLimit` says how many videos are needed, too. */
const blank = {
  answer: '',
  answers: [],
  comment: '',
  priority: '',
  remedy: '',
  answerRequired: true,
  photos: [],
  photoMinimum: 0,
  photoLimit: 5,
  videos: [],
  videoMinimum: 0,
  videoLimit: 0,
  documents: [],
  documentMinimum: 0,
  documentLimit: 2,
} satisfies Partial<Question>;

/** The questions of one category, each with what it doesn't say itself. */
export function section(category: string, questions: Question[]): Question[] {
  const categoryID = category.toLowerCase().replace(/[^a-z\d]+/g, '-');
  return questions.map((question) => {
    const { conditionalQuestion } = question;
    if (!conditionalQuestion) return { ...blank, category, categoryID, ...question };
    const conditions = Object.entries(conditionalQuestion.conditions).map(
      ([answer, followUps]) => [answer, section(category, followUps)] as const,
    );
    return {
      ...blank,
      category,
      categoryID,
      ...question,
      isConditional: true,
      conditionalQuestion: { ...conditionalQuestion, conditions: Object.fromEntries(conditions) },
    };
  });
}
