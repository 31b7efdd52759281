/** A phone's screen reader follows the phone's own language. */
export function setPageLanguage(_code: string): void {}
