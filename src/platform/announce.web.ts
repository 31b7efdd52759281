import { type Announce } from './contracts';

let region: HTMLElement | undefined;
let end: ReturnType<typeof setTimeout>;

/** A screen reader reads what changes in such an element; nobody else sees it. */
export const announce: Announce = (text) => {
  if (!region) {
    region = document.createElement('div');
    region.ariaLive = 'polite';
    region.style.cssText = 'position:fixed;width:1px;height:1px;overflow:hidden;clip-path:inset(50%);contain:strict';
    document.body.append(region);
  }
  region.textContent = text;
  // Whoever reads on to the end of a later page doesn't meet it there.
  clearTimeout(end);
  end = setTimeout(() => region?.replaceChildren(), 5_000);
};
