import { type Question } from '@/domain/question';
import { getPresentPath, hasMoves } from '@/services/files/moved-files';

import { type CachedReport } from './cached-report';

type WithFiles = Partial<Pick<CachedReport, 'questions' | 'signatures' | 'selfieSignatures' | 'checkedOut'>>;

/**
 * A copy in which every path of a file went through `change`, those of all follow-up questions included. Questions without a
 * file stay the same objects.
 */
export function mapFilePaths<Part extends WithFiles>(part: Part, change: (path: string) => string): Part {
  const inSlots = <Slot extends { path: string }>(slots: Slot[] | null | undefined) =>
    slots?.map((slot) => (slot.path ? { ...slot, path: change(slot.path) } : slot));
  return {
    ...part,
    ...(part.questions && { questions: inQuestions(part.questions, change) }),
    ...(part.signatures && { signatures: inSlots(part.signatures) }),
    ...(part.selfieSignatures && { selfieSignatures: inSlots(part.selfieSignatures) }),
    ...(part.checkedOut && { checkedOut: mapFilePaths(part.checkedOut, change) }),
  };
}

export function listQuestionPaths({ questions }: Pick<CachedReport, 'questions'>): string[] {
  const paths: string[] = [];
  mapFilePaths({ questions }, (path) => {
    paths.push(path);
    return path;
  });
  return paths;
}

const hasFiles = ({ photos, videos, documents, conditionalQuestion }: Question): boolean =>
  [photos, videos, documents].some((paths) => paths?.length) ||
  Object.values(conditionalQuestion?.conditions ?? {}).some((questions) => questions.some(hasFiles));

function inQuestions(questions: Question[], change: (path: string) => string): Question[] {
  return questions.map((question) => {
    if (!hasFiles(question)) return question;
    const { photos, videos, documents, conditionalQuestion } = question;
    const conditions = Object.entries(conditionalQuestion?.conditions ?? {});
    return {
      ...question,
      ...(photos && { photos: photos.map(change) }),
      ...(videos && { videos: videos.map(change) }),
      ...(documents && { documents: documents.map(change) }),
      ...(conditionalQuestion?.conditions && {
        conditionalQuestion: {
          ...conditionalQuestion,
          conditions: Object.fromEntries(conditions.map(([answer, list]) => [answer, inQuestions(list, change)])),
        },
      }),
    };
  });
}

/** For what is stored or sent: a form that is open while the files of its report move still holds their old paths. */
export function withPresentPaths<Part extends WithFiles>(part: Part): Part {
  return hasMoves() ? mapFilePaths(part, getPresentPath) : part;
}
