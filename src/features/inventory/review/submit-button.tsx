/*
 * Draws the button that ends a stock audit and asks once more before anything is sent. A press
 * passes three gates in order: offline mode, the completeness check and the dialog, and `submit`
 * is reached only through the dialog's confirmation. Whether a submission runs comes from outside;
 * the one thing kept here is whether the question is open.
 */
import ArrowRight from 'lucide-react-native/icons/arrow-right';
import { useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { Button, color, Spinner, useToastController } from '@/ui';
import { ConfirmDialog } from '@/ui/confirm-dialog';

import { useCompletenessCheck } from './use-completeness-check';
import { type Submission } from './use-stock-submission';

/** The last step of a stock audit. What is missing comes before the question. */
export function SubmitButton({ submission: { isRunning, submit } }: { submission: Submission }) {
  const { LL } = useI18nContext();
  const texts = LL.inventory.review;
  const toast = useToastController();
  const isComplete = useCompletenessCheck();
  const [isAsking, setIsAsking] = useState(false);

  const press = () => {
    // Read at the press and not at render, so a switch of the mode since the last render counts.
    if (connectivityStateRepository.getEnabledOfflineMode()) {
      const { youAreOffline, notAvailableDescription } = LL.home.home.offline;
      toast.show(youAreOffline(), { message: notAvailableDescription(), preset: 'error' });
    } else if (isComplete()) {
      // An error toast from an earlier press would otherwise still stand beside the question.
      toast.hide();
      setIsAsking(true);
    }
  };
  return (
    <>
      <Button
        disabled={isAsking || isRunning}
        icon={isRunning && <Spinner color="$shade0" />}
        iconAfter={<ArrowRight size={20} color={color.shade0} />}
        onPress={press}
      >
        {texts.submit()}
      </Button>
      <ConfirmDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        title={texts.submitReport()}
        description={texts.submitConfirmation()}
        onConfirm={() => submit()}
      />
    </>
  );
}
