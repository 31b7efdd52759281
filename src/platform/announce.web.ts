import { type Announce } from './contracts';

/** A screen reader reads what changes in such an element; nobody else sees it. Of one that is new, it reads nothing. */
const region = document.createElement('div');
region.ariaLive = 'polite';
region.style.cssText = 'position:fixed;width:1px;height:1px;overflow:hidden;clip-path:inset(50%);contain:strict';
document.body.append(region);

let end: ReturnType<typeof setTimeout>;

export const announce: Announce = (text) => {
  region.textContent = text;
  // Whoever reads on to the end of a later page doesn't meet it there.
  clearTimeout(end);
  end = setTimeout(() => region.replaceChildren(), 5_000);
};
