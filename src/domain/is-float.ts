import { type Question } from './question';

/** A decimal that is still being typed ends in ".". */
export const isFloat = (answer: Question['answer']) => !String(answer).endsWith('.') && !Number.isNaN(Number(answer));
