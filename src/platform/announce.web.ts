import { type Announce } from './contracts';

let region: HTMLElement | undefined;

/** A screen reader reads what changes in such an element; nobody else sees it. */
export const announce: Announce = (text) => {
  if (!region) {
    region = document.createElement('div');
    region.ariaLive = 'polite';
    region.style.cssText = 'position:fixed;width:1px;height:1px;overflow:hidden;clip-path:inset(50%);contain:strict';
    document.body.append(region);
  }
  region.textContent = text;
};
