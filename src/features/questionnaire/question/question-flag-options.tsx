import { useMemo } from 'react';

import { AnswerFlag } from '@/domain/answer-flag';
import { type OptionFlag, type Question } from '@/domain/question';
import { useI18nContext } from '@/i18n/i18n-context';
import { color } from '@/ui';
import { FlagVariant } from '@/ui/glyphs';

import { type AnswerOption } from './question-option';

/** The colour word of each flag. */
export const answerFlagMap = {
  [AnswerFlag.GREEN_FLAG]: 'green',
  [AnswerFlag.YELLOW_FLAG]: 'yellow',
  [AnswerFlag.RED_FLAG]: 'red',
} as const satisfies Record<AnswerFlag, OptionFlag>;

const look = (flag: OptionFlag) => ({ size: 20, color: color[`indicator${flag}`] });

/** Says its colour. */
function FlagIcon({ flag }: { flag: OptionFlag }) {
  const { LL } = useI18nContext();
  return <FlagVariant {...look(flag)} aria-label={LL.questionnaire.flag[flag]()} />;
}

export const flagIcons = {
  // Nothing to be told: it is what one hopes for.
  green: <FlagVariant {...look('green')} />,
  yellow: <FlagIcon flag="yellow" />,
  red: <FlagIcon flag="red" />,
} as const satisfies Record<OptionFlag, unknown>;

/** The answers of a question that is answered with a flag. Its own labels win, but for empty ones. */
export function useQuestionFlagOptions({ flagLabel }: Pick<Question, 'flagLabel'>) {
  const { LL } = useI18nContext();
  return useMemo(() => {
    const green = { value: AnswerFlag.GREEN_FLAG, label: flagLabel?.green || LL.common.yes(), icon: flagIcons.green };
    const yellow = {
      value: AnswerFlag.YELLOW_FLAG,
      label: flagLabel?.yellow || LL.common.no(),
      icon: flagIcons.yellow,
    };
    const red = {
      value: AnswerFlag.RED_FLAG,
      label: flagLabel?.red || LL.questionnaire.redFlag(),
      // The usual words say it already.
      icon: flagLabel?.red ? flagIcons.red : <FlagVariant {...look('red')} />,
    };
    return {
      flagOptions: [green, yellow, red] satisfies AnswerOption[],
      binaryFlagOptions: [green, red] satisfies AnswerOption[],
    };
  }, [flagLabel, LL]);
}
