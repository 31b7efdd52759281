/*
 * Lets a person type a date or pick one in a sheet, and keeps the answer as text either way. Typed
 * text is entered as it stands. For the sheet, the current answer is turned into ISO time when the
 * calendar button is pressed, and the saved time is formatted back into day-first text. Both the
 * field and the button are locked while the question is marked as not applicable.
 */
import CalendarDays from 'lucide-react-native/icons/calendar-days';
import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';

import { checkDateFormat } from '@/domain/date-format';
import { dayjs } from '@/domain/dates';
import { type Question } from '@/domain/question';
import { CustomDateTimeSheet } from '@/features/questionnaire/late-sheets';
import { useReportForm } from '@/features/questionnaire/report-form';
import { useI18nContext } from '@/i18n/i18n-context';
import { color } from '@/ui';

import { ErrorText } from './error-text';
import { look } from './look';
import { useIsNotApplicable } from './not-applicable-option';
import { useQuestion } from './open-question';
import { QuestionField } from './question-field';

/** A date answer as ISO time, or an empty text. */
function toTime(answer: Question['answer']): string {
  // `String` lets a missing answer or a number go through the same check as a text.
  const format = checkDateFormat(String(answer));
  // An answer without a recognised format gives an empty text, so a half-typed date is never
  // parsed here. ISO time is in UTC, so its hour, and near midnight its day, can differ from what
  // was typed.
  return format ? dayjs(String(answer), format).toISOString() : '';
}

export function QuestionDateTime() {
  const { LL } = useI18nContext();
  const form = useReportForm();
  // `question` serves for the label alone. It keeps the answer that the frame found, so the
  // calendar button reads the current one from the form.
  const { path, question, enter } = useQuestion();
  const isNotApplicable = useIsNotApplicable();
  // The sheet comes with its first opening.
  const [sheet, setSheet] = useState<{ isOpen: boolean; value: string }>();
  // The sheet's value is fixed when the button is pressed and kept while it closes; text typed
  // later reaches it with the next press. On saving, 5 March 2024 at 14:30 is entered as
  // 05-03-2024 if only the date counts, and otherwise as 05-03-2024 14:30.
  return (
    <View style={look.close}>
      <View style={look.fields}>
        <View style={{ flex: 4 }}>
          <QuestionField
            field="answer"
            label={question.content ?? ''}
            placeholder="Ex: 31-12-1997 or 31-12-1997 22:23"
            isLocked={isNotApplicable}
            read={(answer) => ({ answer })}
          />
        </View>
        <Pressable
          role="button"
          aria-label={LL.issue.issues.issueDetails.datePicker()}
          disabled={isNotApplicable}
          style={[look.calendar, isNotApplicable && look.locked]}
          onPress={() => setSheet({ isOpen: true, value: toTime(form.getValue<Question>(path)?.answer) })}
        >
          <CalendarDays size={20} color={color.primary} />
        </Pressable>
      </View>
      <Text style={[look.caption, look.gray]}>DD-MM-YYYY / DD-MM-YYYY HH:mm</Text>
      <ErrorText />
      {sheet && (
        <CustomDateTimeSheet
          open={sheet.isOpen}
          onOpenChange={(isOpen) => setSheet({ ...sheet, isOpen })}
          value={sheet.value}
          onSave={(time, isDateOnly) =>
            enter({ answer: dayjs(time).format(isDateOnly ? 'DD-MM-YYYY' : 'DD-MM-YYYY HH:mm') })
          }
        />
      )}
    </View>
  );
}
