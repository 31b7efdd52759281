/*
 * Draws the dialog for the current step of an update and hands each press to the controller. The
 * step comes in with `update`, and the controller made from it supplies the actions and
 * percentages, so nothing here keeps state of its own. `Step` picks the content: a `Notice` with
 * text and buttons where the person has to decide, or `Progress` while work is running. A press
 * changes the look only by way of a new `update` from the parent.
 */
import CircleAlert from 'lucide-react-native/icons/circle-alert';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import CircleX from 'lucide-react-native/icons/circle-x';
import CloudUpload from 'lucide-react-native/icons/cloud-upload';
import Download from 'lucide-react-native/icons/download';
import { type ReactNode } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { type AppUpdateState } from '@/services/app-update';
import { AlertDialog, Button, color, ProgressBar, Text, XStack, YStack } from '@/ui';

import { useUpdateController } from './update-controller';

/**
 * Taken from the hook, so that a change there reaches `Step` and `Progress` as a type error.
 */
type Controller = ReturnType<typeof useUpdateController>;

/** Leads through an update of the app. */
export default function UpdateDialog({ update }: { update: AppUpdateState }) {
  const controller = useUpdateController(update);
  const { isForced, step } = update;
  // Governs closing by other ways than the buttons, such as the back button of Android. It is
  // stricter than "Later": a forced update in 'update-failed' gives false here, although its
  // notice does show "Later". While work is running, and once it has succeeded, nobody can close
  // the dialog this way.
  const canClose = !isForced && ['offered', 'sync-failed', 'update-failed'].includes(step);
  // `open` follows the step alone, so a request to close that isn't allowed changes nothing. An
  // allowed one counts as "Later".
  return (
    <AlertDialog open={step !== 'given-up'} onOpenChange={() => canClose && controller.putOff()}>
      <AlertDialog.Portal>
        <AlertDialog.Overlay />
        <AlertDialog.Content gap="$tw4" w="90%" maw={480}>
          <Step {...update} controller={controller} />
        </AlertDialog.Content>
      </AlertDialog.Portal>
    </AlertDialog>
  );
}

function Step({ isForced, step, controller }: AppUpdateState & { controller: Controller }) {
  const { LL } = useI18nContext();
  const texts = LL.home.home.appUpdate;
  const { endsInStore, update, retry, putOff, restart, openStore } = controller;
  // Shared by the offer and the failures. A forced offer leaves it out; a failure shows it even
  // when forced, so that nobody is locked out of the app.
  const later = (
    <Button variant="outlined" onPress={putOff}>
      {LL.common.later()}
    </Button>
  );
  switch (step) {
    // The title depends on whether the update is forced, the text on where it ends. The two can
    // differ: a forced update without a store has the forced title and the text about drafts.
    case 'offered':
      return (
        <Notice
          icon={<CircleAlert color={color.secondary} />}
          title={isForced ? texts.newVersion() : texts.newInAppUpdate()}
          text={endsInStore ? texts.plsUpdate() : texts.autoSaveDraftData()}
        >
          {!isForced && later}
          <Button onPress={() => void update()}>{LL.common.update()}</Button>
        </Notice>
      );
    // Has no buttons, so the person waits until the step changes.
    case 'running':
      return <Progress {...controller} />;
    // The reports are uploaded by now; the store opens only when the person presses OK.
    case 'saved-for-store':
      return (
        <Notice title={`✨ ${texts.syncSuccess()}`} text={texts.syncSuccessRedirect()}>
          <Button onPress={openStore}>{LL.common.ok()}</Button>
        </Notice>
      );
    case 'fetched':
      return (
        <Notice title="✨ In-App Update Successful!" text="Please restart the app and enjoy the latest version.">
          <Button onPress={() => void restart()}>Restart</Button>
        </Notice>
      );
    // Both failures differ in their title only. "Retry" is the same action for either.
    case 'sync-failed':
    case 'update-failed':
      return (
        <Notice
          icon={<CircleX color={color.indicatorRed} />}
          title={step === 'sync-failed' ? texts.syncFail() : texts.inAppUpdateFail()}
          text={texts.connectionError()}
        >
          {later}
          <Button onPress={retry}>{LL.common.retry()}</Button>
        </Notice>
      );
    // The dialog is closed in this step, so there is nothing to draw.
    case 'given-up':
      return null;
  }
}

interface NoticeProps {
  icon?: ReactNode;
  title: string;
  text: string;
  /** Its buttons. */
  children: ReactNode;
}

/**
 * Returns a fragment, so that heading, text and buttons are direct children of the dialog's
 * content and get its `gap` between them.
 */
function Notice({ icon, title, text, children }: NoticeProps) {
  return (
    <>
      <AlertDialog.Header>
        {icon}
        <AlertDialog.Title f={1} lineHeight="$title">
          {title}
        </AlertDialog.Title>
      </AlertDialog.Header>
      <AlertDialog.Description>{text}</AlertDialog.Description>
      <XStack jc="flex-end" gap="$tw3">
        {children}
      </XStack>
    </>
  );
}

/**
 * Shows the upload and, unless the store takes over, the download below it. The two percentages
 * are independent bars.
 */
function Progress({ endsInStore, syncPercentage, fetchPercentage }: Controller) {
  const texts = useI18nContext().LL.home.home.appUpdate;
  // At 99 the bar and the number still show; from 100 on a check mark and the success text take
  // their place.
  const isSynced = syncPercentage >= 100;
  return (
    <>
      <YStack gap="$tw2">
        <XStack ai="center" gap="$tw2">
          {isSynced ? <CircleCheck color={color.primary} /> : <CloudUpload color={color.primary} />}
          <AlertDialog.Title f={1} lineHeight="$title" color={isSynced ? '$primary' : '$neutralGray800'}>
            {isSynced ? texts.syncSuccess() : `${texts.syncData()}...`}
          </AlertDialog.Title>
          {!isSynced && <Text>{syncPercentage}%</Text>}
        </XStack>
        {!isSynced && <ProgressBar progress={syncPercentage} aria-label={texts.syncData()} />}
        <AlertDialog.Description>{texts.safeSync()}</AlertDialog.Description>
      </YStack>
      {!endsInStore && (
        <YStack gap="$tw2">
          <XStack ai="center" gap="$tw2">
            <Download color={color.primary} />
            <Text f={1}>Updating App</Text>
            <Text>{fetchPercentage}%</Text>
          </XStack>
          <ProgressBar progress={fetchPercentage} aria-label="Updating App" />
        </YStack>
      )}
    </>
  );
}
