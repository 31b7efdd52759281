import { useDeferredValue } from 'react';

import { type UseIsDrawn } from './contracts';

export const useIsDrawn: UseIsDrawn = () => useDeferredValue(true, false);
