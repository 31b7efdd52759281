/** A phone's screen reader follows the phone's own language. */
export function setPageLanguage(_code: string): void {}

/** A phone is never asked for it before the app runs. */
export function keepLanguage(_code: string): void {}
