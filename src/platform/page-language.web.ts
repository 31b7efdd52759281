import { type setPageLanguage as onPhones } from './page-language';

/** Screen readers pronounce the page in this language, and the browser breaks its lines by it. */
export const setPageLanguage: typeof onPhones = (code) => {
  document.documentElement.lang = code;
};
