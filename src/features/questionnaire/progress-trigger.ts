import { createContext, useContext } from 'react';

const TriggerContext = createContext<() => void>(() => undefined);

/** The answering screen says here what keeps and counts the answers. */
export const ProgressTriggerProvider = TriggerContext.Provider;

/**
 * For everything that changes a question: call it after each change of the form, as often as you like. Half a second
 * after the last call the answers are on the phone and the progress is right.
 */
export const useActiveQuestionProgressTrigger = () => ({ computeActiveQuestionProgress: useContext(TriggerContext) });
