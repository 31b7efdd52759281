/*
 * Lets a person choose the priority of a flagged answer, and sets it without them where the
 * organization's settings ask for that. The outer component decides whether the chooser is mounted
 * at all, and the chooser runs the timer behind the automatic priority. A press and the timer both
 * write through `enter`, and the chooser draws what it reads back from the entered question.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import ChevronsUp from 'lucide-react-native/icons/chevrons-up';
import { useCallback, useEffect, useLayoutEffect } from 'react';

import { PriorityEnum } from '@/domain/priority';
import { type Question } from '@/domain/question';
import { getQuestionFlagColor } from '@/domain/question-flag';
import { priorityFor } from '@/features/questionnaire/question-priorities';
import { useReportForm } from '@/features/questionnaire/report-form';
import { useI18nContext } from '@/i18n/i18n-context';
import { useOrganizationPrioritiesQuery } from '@/services/issue-settings/organization-priorities';
import { color, Text, View, XStack, YStack } from '@/ui';
import { chosenState, Pressable } from '@/ui/pressable';

import { useEntered, useQuestion } from './open-question';

/** A flag that is only passed on the way to another one takes no priority away. */
const FLAG_HOLDS_MS = 100;

/**
 * Stands on the screen in this order, the lowest first. `name` picks the word from `LL.common`,
 * and `badge` colours the icon of the chosen one.
 */
const options = [
  { value: PriorityEnum.P2, name: 'low', Icon: ChevronDown, badge: color.secondary },
  { value: PriorityEnum.P1, name: 'medium', Icon: ChevronUp, badge: color.secondary900 },
  { value: PriorityEnum.P0, name: 'high', Icon: ChevronsUp, badge: color.indicatorred },
] as const;

/** Questions whose flag and priority say nothing, most of them, cost nothing here. */
export function QuestionPriority() {
  // The entered priority counts too: when a flag turns green, a "p1" from before keeps the chooser
  // mounted until the timer has taken it away.
  const isConcerned = useEntered((question) => Boolean(question.priority || priorityFor(question)));
  return isConcerned ? <PriorityChooser /> : null;
}

/** The priority of the issue that a flagged answer raises. */
function PriorityChooser() {
  const { LL } = useI18nContext();
  const { enter } = useQuestion();
  const priority = useEntered((question) => question.priority);
  // Has to run before the early return: while there is no priority nothing is drawn, but this is
  // what may give one.
  useAutomaticPriority();
  if (!priority) return null;
  return (
    <YStack gap="$tw2">
      <Text bold>{LL.questionnaire.priority.choosePriority()}</Text>
      <XStack gap="$tw2">
        {options.map(({ value, name, Icon, badge }) => {
          const isChosen = value === priority;
          return (
            <Pressable
              key={value}
              f={1}
              gap="$tw2"
              py="$tw2"
              {...chosenState(isChosen)}
              onPress={() => enter({ priority: value })}
            >
              <View p="$tw1" br={100} bg={isChosen ? badge : color.neutralGray300}>
                <Icon size={14} color={color.shade0} />
              </View>
              <Text bold={isChosen} gray={!isChosen}>
                {LL.common[name]()}
              </Text>
            </Pressable>
          );
        })}
      </XStack>
    </YStack>
  );
}

function useAutomaticPriority() {
  const form = useReportForm();
  const { path, enter } = useQuestion();
  const { data } = useOrganizationPrioritiesQuery();
  // Settings that haven't arrived count as not automatic. Once they are there `settle` changes,
  // and the effect below starts a new timer.
  const isAutomatic = data?.useAutoDueDate ?? false;
  const flag = useEntered(getQuestionFlagColor);

  // Reads the question from the form when it runs, not when it was drawn, so a late timer judges
  // the latest answer. No priority and an empty one count as equal, which spares a write that
  // changes nothing.
  const settle = useCallback(() => {
    const question = form.getValue<Question>(path);
    if (!isAutomatic || !question) return;
    const priority = priorityFor(question);
    if (priority !== (question.priority ?? '')) enter({ priority });
  }, [form, path, enter, isAutomatic]);

  // `flag` isn't read inside, but each change of it must start the wait again. Yellow at 0 ms and
  // green at 60 ms leave one timer, which settles green at 160 ms.
  useEffect(() => {
    const timer = setTimeout(settle, FLAG_HOLDS_MS);
    return () => clearTimeout(timer);
  }, [flag, settle]);

  // Whoever goes on at once leaves no flagged answer without a priority.
  useLayoutEffect(() => settle, [settle]);
}
