/*
 * Draws the answer to a number question: the number field, a unit button beside it when the
 * question offers units, and an example once the answer has an entered error. Number and unit are
 * entered apart, the unit as `uom`, so one can be there without the other. The sheet with the
 * units hands back the title of the pressed item, and that text is what gets entered.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';

import { SingleSelector } from '@/features/questionnaire/late-sheets';
import { isUnitMissing } from '@/features/questionnaire/report-validation';
import { useI18nContext } from '@/i18n/i18n-context';
import { color } from '@/ui';

import { look } from './look';
import { NotApplicableOption, useIsNotApplicable } from './not-applicable-option';
import { NumberField } from './number-field';
import { useEntered, useEnteredError, useQuestion } from './open-question';

export function QuestionNumber() {
  // A question without `uomOptions` counts as one with an empty list, and gets no unit button.
  const { uomOptions = [] } = useQuestion().question;
  return (
    <View style={look.column}>
      <NotApplicableOption />
      <View style={look.fields}>
        <View style={{ flex: 3 }}>
          <NumberField />
        </View>
        {uomOptions.length > 0 && <QuestionUOM units={uomOptions} />}
      </View>
      <NumberHint />
    </View>
  );
}

/** Once something else than a number was typed. */
const NumberHint = () => useEnteredError('answer') && <Text style={[look.caption, look.gray]}>Ex: 12.5</Text>;

function QuestionUOM({ units }: { units: string[] }) {
  const { LL } = useI18nContext();
  const { enter } = useQuestion();
  const unit = useEntered(({ uom }) => uom);
  const isNotApplicable = useIsNotApplicable();
  const wasMissing = useEnteredError('uom') !== undefined;
  // Red takes both: an error entered for the unit, and a unit that is missing right now. Choosing
  // one takes the red away even while the error still stands. `useEntered` is on the left of `&&`
  // because a hook on the right would be skipped in some renders.
  const isWrong = useEntered(isUnitMissing) && wasMissing;
  // The sheet comes with its first opening.
  const [sheet, setSheet] = useState<'open' | 'closed'>();
  // Never goes back to undefined, so a sheet that was opened once stays mounted and is just told
  // that it is closed.
  const setIsOpen = (isOpen: boolean) => setSheet(isOpen ? 'open' : 'closed');
  const title = LL.common.selectUOM();
  return (
    <>
      <Pressable
        role="button"
        disabled={isNotApplicable}
        style={[look.unit, isWrong && look.wrong, isNotApplicable && look.locked]}
        onPress={() => setIsOpen(true)}
      >
        <Text
          numberOfLines={1}
          style={[look.label, !unit && look.placeholder, isWrong && { color: color.indicatorred }]}
        >
          {unit || title}
        </Text>
        <ChevronDown size={16} color={color.neutralGray600} />
      </Pressable>
      {sheet && (
        <SingleSelector
          hideSearchBar
          sheetHeaderTitle={title}
          data={units.map((each, id) => ({ id, title: each }))}
          isSheetOpen={sheet === 'open'}
          onSheetOpenChange={setIsOpen}
          setIsSheetOpen={setIsOpen}
          onSelectItem={({ title: uom }) => enter({ uom })}
        />
      )}
    </>
  );
}
