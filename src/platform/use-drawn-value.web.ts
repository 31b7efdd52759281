import { startTransition, useEffect, useState } from 'react';

import { afterFrame } from './after-frame';
import { type UseDrawnValue } from './contracts';

/** React goes on with deferred work at once, and the browser would show the rest only when that has ended. */
export const useDrawnValue: UseDrawnValue = <Value>(value: Value) => {
  const [drawn, setDrawn] = useState<Value>();
  useEffect(() => afterFrame(() => startTransition(() => setDrawn(() => value))), [value]);
  return drawn;
};
