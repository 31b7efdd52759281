import { getElementLayoutEvent, type useElementLayout as KitHook } from '@tamagui/use-element-layout';
import { useLayoutEffect, useRef } from 'react';

/**
 * Stands in for this module of the kit in browsers. The kit measures all that has an `onLayout` again and again, in a loop
 * that never ends: each frame of each page waited for it. Here the browser tells when a size has changed.
 */
export * from '@tamagui/use-element-layout';

type LayoutEvent = ReturnType<typeof getElementLayoutEvent>;

interface Followed {
  parent: HTMLElement;
  tell: (event: LayoutEvent) => void;
  /** What was told last. */
  last?: string;
}

const followed = new Map<HTMLElement, Followed>();

/** The parent is looked at, too: what grows beside an element moves it, and makes the parent grow. */
const observer = new ResizeObserver((changes) => {
  const changed = new Set(changes.map(({ target }) => target));
  for (const [node, { parent }] of [...followed]) {
    if (changed.has(node) || changed.has(parent)) measure(node);
  }
});

function measure(node: HTMLElement): void {
  const found = followed.get(node);
  if (!found) return;
  const event = getElementLayoutEvent(node.getBoundingClientRect(), found.parent.getBoundingClientRect(), node);
  const { layout } = event.nativeEvent;
  // It may just be growing into its place. What counts is the size that it has there.
  if (Math.abs(layout.width - node.offsetWidth) > 1) layout.width = node.offsetWidth;
  if (Math.abs(layout.height - node.offsetHeight) > 1) layout.height = node.offsetHeight;
  const { x, y, width, height } = layout;
  const now = [x, y, width, height].join();
  if (now === found.last) return;
  found.last = now;
  found.tell(event);
}

/** What themes and providers put around it has no place of its own on the page. */
function findParent(node: HTMLElement): HTMLElement | null {
  const parent = node.parentElement;
  return parent && getComputedStyle(parent).display === 'contents' ? findParent(parent) : parent;
}

function follow(node: HTMLElement, tell: Followed['tell']): void {
  const parent = findParent(node);
  if (!parent) return;
  followed.set(node, { parent, tell });
  observer.observe(node);
  observer.observe(parent);
  measure(node);
}

function leave(node: HTMLElement): void {
  const found = followed.get(node);
  if (!found) return;
  followed.delete(node);
  const isNeeded = (one: HTMLElement) =>
    followed.has(one) || [...followed.values()].some(({ parent }) => parent === one);
  [node, found.parent].filter((one) => !isNeeded(one)).forEach((one) => observer.unobserve(one));
}

/** The kit calls it for each of its elements, most of which ask for nothing. */
export const useElementLayout: typeof KitHook = (element, onLayout) => {
  const node = useRef<HTMLElement>(undefined);
  useLayoutEffect(() => {
    const host: unknown = onLayout && element.current?.host;
    const next = host instanceof HTMLElement ? host : undefined;
    const known = next && followed.get(next);
    if (known && onLayout) known.tell = onLayout;
    if (next === node.current) return;
    if (node.current) leave(node.current);
    node.current = next;
    if (next && onLayout) follow(next, onLayout);
  });
  useLayoutEffect(
    () => () => {
      if (node.current) leave(node.current);
      node.current = undefined;
    },
    [],
  );
};
