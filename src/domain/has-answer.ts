import { type Question } from './question';

/** 0 is an answer. */
export const hasAnswer = ({ answer }: Pick<Question, 'answer'>) =>
  answer !== undefined && answer !== null && answer !== '';
