/*
 * Holds two fields that both write `comment`: one where the text is the answer itself, and one
 * that goes with another kind of answer. They share `QuestionField` and differ in `read`, which
 * says what a typed text enters.
 */
import { Text, View } from 'react-native';

import { isCommentMissing } from '@/features/questionnaire/report-validation';
import { useI18nContext } from '@/i18n/i18n-context';

import { look } from './look';
import { NOT_APPLICABLE, NotApplicableOption, useIsNotApplicable } from './not-applicable-option';
import { useEntered, useEnteredError, useQuestion } from './open-question';
import { QuestionField } from './question-field';

/** The answer is the comment. What is called answer says only that there is one. */
export function QuestionOpen() {
  // Typing "Dust" enters it as the comment and "open-ended" as the answer. Emptying the field
  // makes both empty, as `comment &&` passes the empty text on.
  const { LL } = useI18nContext();
  const { content = '' } = useQuestion().question;
  return (
    <View style={[look.column, look.growing]}>
      <NotApplicableOption isText />
      <QuestionField
        field="comment"
        label={content}
        placeholder={LL.questionnaire.placeholder.typeAnswer()}
        lines={6}
        isLocked={useEntered(({ comment }) => comment === NOT_APPLICABLE)}
        read={(comment) => ({ comment, answer: comment && 'open-ended' })}
      />
    </View>
  );
}

/**
 * Typing here leaves the answer alone. Leaving the field calls `leaveComment`, after which a
 * missing comment is shown in red.
 */
export function QuestionComment() {
  const { LL } = useI18nContext();
  const { leaveComment } = useQuestion();
  const label = LL.questionnaire.placeholder.comment();
  return (
    <View style={[look.close, look.growing]}>
      <QuestionField
        field="comment"
        label={label}
        placeholder={label}
        lines={4}
        isLocked={useIsNotApplicable()}
        read={(comment) => ({ comment })}
        onLeave={leaveComment}
      />
      <CommentRequest />
    </View>
  );
}

/** Turns red together with the field. */
function CommentRequest() {
  const { LL } = useI18nContext();
  // Decides the colour and not whether the request is shown. It is read before the early return,
  // so that the hooks run in the same order each time.
  const isWrong = useEnteredError('comment') !== undefined;
  if (!useEntered(isCommentMissing)) return null;
  return (
    <Text aria-live="polite" style={isWrong ? look.error : look.caption}>
      {LL.questionnaire.validation.commentRequired()}
    </Text>
  );
}
