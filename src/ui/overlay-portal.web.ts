import { type ReactNode } from 'react';
import { createPortal as createPortalIn } from 'react-dom';

/** Beside the app's own element, with nothing to say about the looks of what it holds. */
const overlays = document.body.appendChild(document.createElement('div'));
overlays.style.display = 'contents';

/**
 * For the kit's portals, most of which ask for the page's body. React listens to all events on the element that it is
 * given: on the body, each event of the app would pass it a second time.
 */
export const createPortal = (children: ReactNode, node: Element, key?: string) =>
  createPortalIn(children, node === document.body ? overlays : node, key);
