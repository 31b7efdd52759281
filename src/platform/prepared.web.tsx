import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { createPortal } from 'react-dom';

import { type Prepared as Contract } from './contracts';

/** React makes each node listen to eighty events, once: that takes longer than to draw a short question. */
const unused: HTMLDivElement[] = [];

function takeNode() {
  const known = unused.pop();
  if (known) return known;
  const node = document.createElement('div');
  // What it holds stands in the page as if the node weren't there.
  node.style.display = 'contents';
  return node;
}

/** Draws outside the page first, where nobody finds it: to show it is to put one node in its place. */
export const Prepared: Contract = ({ isShown, children }) => {
  const [node] = useState(takeNode);
  const place = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    if (isShown) place.current!.append(node);
    else node.remove();
  }, [isShown, node]);
  useEffect(() => () => void unused.push(node), [node]);
  return (
    <>
      <div ref={place} style={{ display: 'contents' }} />
      {createPortal(children, node)}
    </>
  );
};
