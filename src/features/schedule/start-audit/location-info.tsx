import { useAtomValue } from 'jotai';
import { useEffect, useState } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { locationAtom } from '@/services/location/location-state';
import { Alert } from '@/ui';

const PATIENCE_MS = 10_000;

/** Tells how the search for the position goes, until there is one. */
export function LocationInfo() {
  const { LL } = useI18nContext();
  const texts = LL.schedule.schedule.locationHint;
  const { isLocationAcquired, error } = useAtomValue(locationAtom);
  const [isSlow, setIsSlow] = useState(false);

  useEffect(() => {
    const timer = setTimeout(() => setIsSlow(true), PATIENCE_MS);
    return () => clearTimeout(timer);
  }, [isLocationAcquired]);

  if (isLocationAcquired) return null;
  const waiting = isSlow ? texts.stillLocating() : texts.fetching();
  return (
    <Alert variant={error ? 'error' : 'info'} role="status">
      <Alert.Icon />
      <Alert.Text>{error ? texts.notFound() : waiting}</Alert.Text>
    </Alert>
  );
}
