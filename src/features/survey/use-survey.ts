import { useState } from 'react';

import { answerPage, findFault, listPages, type NpsAnswer, type NpsAnswers } from '@/domain/nps';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useMutation } from '@/services/query/queries';
import { npsUsecase } from '@/services/survey/nps-requests';
import { endSurvey, type OpenSurvey } from '@/services/survey/open-survey';
import { useAuthedUser } from '@/services/users/use-authed-user';
import { useToastController } from '@/ui';

/** English in every language. */
const thanks = {
  title: 'Feedback received!',
  message: 'Thank you for helping us improve Tavelo for everyone!',
};

export type Survey = ReturnType<typeof useSurvey>;

/** The answers to an open survey, and the page that is in view. */
export function useSurvey(survey: OpenSurvey) {
  const { questions } = survey.questionnaire;
  const toast = useToastController();
  const { data: user } = useAuthedUser();
  const { runWithConnectivityCheck } = useConnectivity();
  const [answers, setAnswers] = useState<NpsAnswers>({});
  const [place, setPlace] = useState(0);
  const [isChecked, setIsChecked] = useState(false);

  const { mutate: submit, isPending } = useMutation({
    // In offline mode it would wait, and nobody would know.
    networkMode: 'always',
    mutationFn: async () => {
      if (!user) throw new Error('User not found');
      await npsUsecase.submitReport(user, survey, answers);
    },
    onSuccess: () => {
      toast.show(thanks.title, { message: thanks.message, preset: 'success' });
      endSurvey(survey);
    },
  });

  const pages = listPages(questions, answers);
  const ofQuestionnaire = pages.filter(({ isFollowUp }) => !isFollowUp);
  const page = pages[place]!;
  const fault = findFault(page, answers);
  const isLast = place === pages.length - 1;
  const goTo = (next: number) => {
    setPlace(next);
    setIsChecked(false);
  };
  const goOn = () => {
    if (fault) setIsChecked(true);
    else if (isLast) runWithConnectivityCheck(submit)();
    else goTo(place + 1);
  };

  return {
    page,
    answer: answers[page.id],
    enter: (answer: NpsAnswer) => setAnswers((known) => answerPage(known, page, answer)),
    /** Only after a press that it stopped. */
    fault: isChecked ? fault : undefined,
    number: place + 1,
    /** Nobody knows yet which scores will have follow-ups: each of them is taken to have one. */
    total: Math.max(
      pages.length,
      ofQuestionnaire.length + ofQuestionnaire.filter(({ question }) => question.isConditional).length,
    ),
    isLast,
    isSending: isPending,
    goOn,
    goBack: place > 0 ? () => goTo(place - 1) : undefined,
  };
}
