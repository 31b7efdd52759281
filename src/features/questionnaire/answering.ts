import { createContext, useContext } from 'react';

import { type AnswerKeeper } from '@/audits/answering/answer-keeper';
import { type AnswerSender } from '@/audits/answering/answer-sender';

/** The two ways of the answers, to the phone and to the server. Both last as long as the answering screen. */
interface Answering {
  keeper: AnswerKeeper;
  sender: AnswerSender;
}

const AnsweringContext = createContext<Answering | null>(null);

export const AnsweringProvider = AnsweringContext.Provider;

export function useAnswering(): Answering {
  const answering = useContext(AnsweringContext);
  if (!answering) throw new Error('This belongs inside an AnsweringProvider');
  return answering;
}
