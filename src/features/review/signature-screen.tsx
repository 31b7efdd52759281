/*
 * Lets a person draw a signature and type a name and role, then hands all of it to the screen that
 * asked. The address fills the fields at the start. A signature from before is shown as a picture,
 * and the pad for a new one appears only once the old one is given up. Saving writes a new drawing
 * to a file, puts the result into the shared atom and only then leaves, so the requester can find
 * it there.
 */
import { type ComponentProps, type ComponentRef, useDeferredValue, useId, useRef, useState } from 'react';
import { KeyboardAvoidingView, Platform } from 'react-native';

import { DrawingCanvas, hasDrawing, type Stroke } from '@/features/camera/drawing-canvas';
import { useI18nContext } from '@/i18n/i18n-context';
import { files } from '@/platform/files';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { timeStamp } from '@/services/files/file-names';
import { goBackTo, useLeaveInFront, useRouter } from '@/services/navigation/use-router';
import { rootStateStore } from '@/services/stores/root-state-store';
import { Button, color, Input, Label, Screen, ScreenHeader, Text, View, XStack, YStack } from '@/ui';
import { ConfirmDialog } from '@/ui/confirm-dialog';
import { useIsKeyboardShown } from '@/ui/use-is-keyboard-shown';
import { useTellNotStored } from '@/ui/use-tell-not-stored';

import { fixedTexts } from './fixed-texts';
import { SignaturePicture, type SignaturePictureHandle } from './signature-picture';
import { SIGNATURE_FOLDER, signatureResultAtom } from './signature-result';
import { SlotPicture } from './slot-picture';

/**
 * The longest text that is accepted: 255 characters pass, 256 don't. `fixedTexts.fieldTooLong`
 * names the number too, so the two have to change together.
 */
const MAX_LENGTH = 255;

/**
 * Gives the message for a text, or an empty string when nothing is wrong. `isComplete` and `Field`
 * both use it, so the Save button and the messages follow the same rule.
 */
function errorOf(text: string): string {
  if (!text) return fixedTexts.fieldRequired;
  return text.length > MAX_LENGTH ? fixedTexts.fieldTooLong : '';
}

/** One slot is signed here. The address tells what it holds; the result goes through `signatureResultAtom`. */
export function SignatureScreen() {
  const { LL } = useI18nContext();
  const texts = LL.questionnaire.summary;
  const tellNotStored = useTellNotStored();
  const { query } = useRouter();
  const leaveInFront = useLeaveInFront();
  // A query value may be a string, a list or absent. `flat` brings these to one shape: `'a'` and
  // `['a', 'b']` both give `'a'`, and an absent one gives `''`.
  const given = (name: string) => [query[name]].flat()[0] ?? '';
  const requester = given('requester');
  const back = () => goBackTo(requester);

  // The address only sets the first value. If it changes while the screen is open, what was typed
  // stays.
  const [name, setName] = useState(given('name'));
  const [position, setPosition] = useState(given('position'));
  /** The signature of before, until the person gives it up. */
  const [oldPath, setOldPath] = useState(given('path'));
  const [strokes, setStrokes] = useState<Stroke[]>([]);
  /** That of the pad without the keyboard, which mustn't cut off what was drawn. */
  const [paperHeight, setPaperHeight] = useState(0);
  // Opened by a press on the old picture and by Clear while there is one. Confirming empties
  // `oldPath`, which swaps the picture for the pad; the old file isn't touched here.
  const [isAsking, setIsAsking] = useState(false);
  const [isSaving, setIsSaving] = useState(false);
  // Null while the old signature is shown, because `SignaturePicture` is then not mounted.
  const picture = useRef<SignaturePictureHandle>(null);
  const positionField = useRef<ComponentRef<typeof Input>>(null);
  // The canvas gets `strokes` at once, while the picture that is captured may redraw a little
  // later, so that it doesn't slow the finger down.
  const drawnStrokes = useDeferredValue(strokes);
  // Touches that close the keyboard must leave no stroke.
  const isKeyboardShown = useIsKeyboardShown();
  // Both texts have to be valid, and there must be an old signature or a drawing. Changing only
  // the name of a signed slot is therefore enough to save.
  const isComplete = !errorOf(name) && !errorOf(position) && (oldPath !== '' || hasDrawing(strokes));

  const storeDrawing = async () => {
    // Each drawing gets a folder of its own, because `keepSignature` removes the whole folder
    // after it has taken the file. It also knows a new drawing by this prefix.
    const path = `${SIGNATURE_FOLDER}/${timeStamp()}/testsignature.png`;
    // The `!` relies on `save` coming here only when `oldPath` is empty, for then the pad is on
    // the screen.
    await files.write(path, await picture.current!.capture());
    return path;
  };

  const save = async () => {
    // Disables the button against a second save. It stays so after a success, and only a failure
    // sets it back.
    setIsSaving(true);
    try {
      // An old path is handed on unchanged and nothing is written. `keepSignature` sees that it
      // lies outside `SIGNATURE_FOLDER` and returns it as it is.
      const path = oldPath || (await storeDrawing());
      // `'2'` gives 2. An absent index gives 0, and so does one that isn't a number, since `NaN`
      // is falsy.
      const index = Number(given('index')) || 0;
      // Comes after the file is written, so a failed capture or write leaves no result that points
      // to nothing.
      rootStateStore.set(signatureResultAtom, { requester, index, path, name, position, isSigned: true });
      leaveInFront(back);
    } catch (error) {
      observabilitySentry.logError(error);
      tellNotStored();
      // The strokes and texts are still in the state, so the person can press Save again.
      setIsSaving(false);
    }
  };

  // Clear empties the pad at once when the strokes are new, but asks first when it would give up
  // an old signature.
  return (
    <Screen>
      <ScreenHeader>
        <ScreenHeader.BackButton onPress={back} />
        <ScreenHeader.Title>{texts.signHere()}</ScreenHeader.Title>
      </ScreenHeader>
      <KeyboardAvoidingView behavior={Platform.OS === 'ios' ? 'padding' : 'height'} style={{ flex: 1 }}>
        <YStack f={1} px="$tw4" pb="$tw3" gap="$tw3">
          <View
            testID="signature-pad"
            f={1}
            // Small phones have no more room while one types.
            mih={isKeyboardShown ? 0 : 120}
            mah={260}
            onLayout={({ nativeEvent: { layout } }) => setPaperHeight(Math.max(paperHeight, layout.height))}
            ov="hidden"
            br="$tw3"
            borderWidth={1}
            boc="$neutralGray300"
          >
            {oldPath ? (
              <View f={1} role="button" aria-label={texts.signature()} onPress={() => setIsAsking(true)}>
                <SlotPicture path={oldPath} name={texts.signature()} fit="contain">
                  {null}
                </SlotPicture>
              </View>
            ) : (
              <>
                <SignaturePicture ref={picture} strokes={drawnStrokes} height={paperHeight} />
                <DrawingCanvas
                  strokes={strokes}
                  onChange={setStrokes}
                  color={color.neutralGray900}
                  isDisabled={isKeyboardShown}
                />
              </>
            )}
          </View>
          <Field
            label={texts.name()}
            placeholder={texts.enterYourName()}
            value={name}
            onChangeText={setName}
            returnKeyType="next"
            onSubmitEditing={() => positionField.current?.focus()}
          />
          <Field
            ref={positionField}
            label={texts.role()}
            placeholder={texts.enterYourRole()}
            value={position}
            onChangeText={setPosition}
          />
          <XStack gap="$tw3">
            <Button f={1} variant="outlined" onPress={() => (oldPath ? setIsAsking(true) : setStrokes([]))}>
              {LL.common.clear()}
            </Button>
            <Button f={1} disabled={!isComplete || isSaving} onPress={() => void save()}>
              {LL.common.save()}
            </Button>
          </XStack>
        </YStack>
      </KeyboardAvoidingView>
      <ConfirmDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        title={texts.changeSignatureModal.title()}
        description={texts.changeSignatureModal.description()}
        onConfirm={() => setOldPath('')}
      />
    </Screen>
  );
}

/**
 * `label`, `value` and `onChangeText` are taken out by `Field`. What remains, the `ref` among it,
 * goes to the `Input` after its own props and would override them.
 */
type FieldProps = ComponentProps<typeof Input> & { label: string; value: string; onChangeText: (text: string) => void };

/** Says what is wrong only after the person has typed. */
function Field({ label, value, onChangeText, ...props }: FieldProps) {
  // Ties the label to its input, and differs for each of the two fields.
  const id = useId();
  const [isTouched, setIsTouched] = useState(false);
  // A name that was empty from the start shows no message, though Save stays disabled. Typing `A`
  // and deleting it again shows that the field is required.
  const error = isTouched ? errorOf(value) : '';
  return (
    <YStack>
      <Label htmlFor={id}>{label}</Label>
      <Input
        id={id}
        aria-label={label}
        value={value}
        error={error !== ''}
        onChangeText={(text: string) => {
          setIsTouched(true);
          onChangeText(text);
        }}
        {...props}
      />
      {!!error && (
        <Text caption red aria-live="polite">
          {error}
        </Text>
      )}
    </YStack>
  );
}
