import { type ComponentType, useEffect, useState } from 'react';

import { within } from '@/services/api/patience';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { useEvent } from '@/ui';

/** Milliseconds. Somebody waits for what the dialog says. */
const PATIENCE = 3_000;

interface Props<DialogProps> {
  /** Brings its scripts, which the first load of the app does without. */
  load: () => Promise<{ default: ComponentType<DialogProps> }>;
  props: DialogProps;
  /** Told when they can't be had: nobody sees the dialog, and the app must go on without it. */
  onFailure: () => void;
}

/** A dialog that is due now, and that most people rarely see. */
export function LateDialog<DialogProps extends object>({ load, props, onFailure }: Props<DialogProps>) {
  const [Dialog, setDialog] = useState<ComponentType<DialogProps>>();
  const goOn = useEvent(onFailure);
  useEffect(() => {
    let isDue = true;
    within(PATIENCE, load()).then(
      (module) => isDue && setDialog(() => module.default),
      (error: unknown) => {
        observabilitySentry.logError(error);
        if (isDue) goOn();
      },
    );
    return () => {
      isDue = false;
    };
  }, [load, goOn]);
  return Dialog ? <Dialog {...props} /> : null;
}
