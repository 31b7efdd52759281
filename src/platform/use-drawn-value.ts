import { useDeferredValue } from 'react';

import { type UseDrawnValue } from './contracts';

export const useDrawnValue: UseDrawnValue = <Value>(value: Value) =>
  useDeferredValue<Value | undefined>(value, undefined);
