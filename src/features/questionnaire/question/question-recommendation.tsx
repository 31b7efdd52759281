/*
 * Shows the recommendations of a question in a box that folds, where they can be deleted or chosen
 * anew. They are stored as one text, `remedy`, with a line for each. The box splits it into a
 * list, and each change joins the whole list again and enters it, so nothing here holds a second
 * copy. With an empty list a press on the box opens the sheet at once instead of unfolding.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import Plus from 'lucide-react-native/icons/plus';
import Sparkles from 'lucide-react-native/icons/sparkles';
import Trash from 'lucide-react-native/icons/trash-2';
import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';

import { QuestionRecommendationSelector } from '@/features/questionnaire/late-sheets';
import { useI18nContext } from '@/i18n/i18n-context';
import { color } from '@/ui';

import { look } from './look';
import { useEntered, useQuestion } from './open-question';
import { linesOf } from './recommendations';

/** What the auditor recommends, for questions that offer recommendations. */
export function QuestionRecommendation() {
  const { LL } = useI18nContext();
  const { enter } = useQuestion();
  const remedies = linesOf(useEntered(({ remedy }) => remedy));
  const [isListOpen, setIsListOpen] = useState(false);
  // The sheet comes with its first opening.
  const [sheet, setSheet] = useState<'open' | 'closed'>();
  const isEmpty = remedies.length === 0;
  // `isListOpen` may stay true after the last recommendation was deleted. The box then looks
  // folded, and shows the list again as soon as there is one.
  const isListShown = isListOpen && !isEmpty;
  const Chevron = isListShown ? ChevronUp : ChevronDown;
  // ['Mop', 'Dry'] becomes "Mop\nDry", and an empty list becomes an empty text. Deleting filters
  // by position, so of two equal lines just the pressed one goes.
  const save = (list: string[]) => enter({ remedy: list.join('\n') });

  return (
    <View style={look.box}>
      <Pressable
        role="button"
        aria-expanded={isEmpty ? undefined : isListOpen}
        style={look.boxRow}
        onPress={() => (isEmpty ? setSheet('open') : setIsListOpen(!isListOpen))}
      >
        <Sparkles size={20} color={color.primary} />
        <Text style={[look.label, look.boxTitle]}>Recommendation</Text>
        <Chevron size={20} color={color.neutralGray600} />
      </Pressable>
      {isListShown && (
        <>
          {remedies.map((remedy, position) => (
            <View key={position} style={look.remedy}>
              <Text style={look.label}>{remedy}</Text>
              <Pressable
                role="button"
                aria-label={`${LL.common.delete()}: ${remedy}`}
                style={look.iconButton}
                onPress={() => save(remedies.filter((_, place) => place !== position))}
              >
                <Trash size={18} color={color.neutralGray600} />
              </Pressable>
            </View>
          ))}
          <Pressable role="button" style={look.boxRow} onPress={() => setSheet('open')}>
            <Plus size={20} color={color.primary} />
            <Text style={[look.label, look.boxTitle]}>Add New Recommendation</Text>
          </Pressable>
        </>
      )}
      {sheet && (
        <QuestionRecommendationSelector
          isOpen={sheet === 'open'}
          onClose={(chosen) => {
            setSheet('closed');
            // Nothing comes when the sheet was left without "Set", and the remedy stays. An empty
            // list does get past this line and clears it.
            if (!chosen) return;
            save(chosen);
            // Shows that it was taken.
            setIsListOpen(true);
          }}
        />
      )}
    </View>
  );
}
