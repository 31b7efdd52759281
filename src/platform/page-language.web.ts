import { type keepLanguage as keepOnPhones, type setPageLanguage as onPhones } from './page-language';

/** Screen readers pronounce the page in this language, and the browser breaks its lines by it. */
export const setPageLanguage: typeof onPhones = (code) => {
  document.documentElement.lang = code;
};

const KEPT_AS = 'tavelo.language';

/** For a tab that may not read the stores. */
export const keepLanguage: typeof keepOnPhones = (code) => {
  try {
    localStorage.setItem(KEPT_AS, code);
  } catch {
    // No room: the browser's language does.
  }
};

/** The language that was last kept, or the browser's. */
export const getKeptLanguage = () => localStorage.getItem(KEPT_AS) ?? navigator.language.slice(0, 2);
