import { useDeferredValue } from 'react';

/** False for the first drawing of a question. What comes after that isn't part of the step to it. */
export const useIsQuestionShown = () => useDeferredValue(true, false);
