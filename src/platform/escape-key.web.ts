/** Whether a word is still being composed, as in Korean: then the key gives up the word. */
const isOfWord = ({ isComposing, keyCode }: KeyboardEvent) => isComposing || keyCode === 229;

const isField = (target: EventTarget | null) => target instanceof Element && target.matches('input, textarea');

/** What lies over the page closes on Escape, also from a field. Some fields keep their keys to themselves, others don't. */
export function hearEscapeInFields(): void {
  const passOn = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || !event.isTrusted || !isField(event.target)) return;
    event.stopPropagation();
    if (!isOfWord(event)) document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', cancelable: true }));
  };
  addEventListener('keydown', passOn, true);
}
