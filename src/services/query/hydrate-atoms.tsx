import { useHydrateAtoms } from 'jotai/utils';
import { queryClientAtom } from 'jotai-tanstack-query';
import { type ReactNode } from 'react';

import { queryClient } from './query-client';

/** Gives the cells that run queries the one query cache, before anything below is drawn. */
export function HydrateAtoms({ children }: { children: ReactNode }) {
  useHydrateAtoms([[queryClientAtom, queryClient]]);
  return children;
}
