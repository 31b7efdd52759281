import { useLayoutEffect, useRef } from 'react';

import { type Prepared as Contract } from './contracts';

/** What these hold stands in the page as if they weren't there. */
const contents = { display: 'contents' };

/**
 * Draws outside the page first, where nobody finds it: to show it is to put one node back in its place. React doesn't
 * look for the node there, and removes the place as a whole.
 */
export const Prepared: Contract = ({ isShown, children }) => {
  const place = useRef<HTMLDivElement>(null);
  const node = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    if (!isShown) node.current!.remove();
    else if (!node.current!.parentNode) place.current!.append(node.current!);
  }, [isShown]);
  return (
    <div ref={place} style={contents}>
      <div ref={node} style={contents}>
        {children}
      </div>
    </div>
  );
};
